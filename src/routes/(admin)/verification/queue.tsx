/*
 * Hands UnbuiltScreen both titles for this route, and holds no state.
 */
import { UnbuiltScreen } from '#/ui/ScreenPlaceholder';

export default function Route() {
  return <UnbuiltScreen fr="Vérifications d'identité" en="Identity verifications" />;
}
