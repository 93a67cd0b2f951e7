/*
 * Renders the placeholder with the titles for plan limits.
 */
import { UnbuiltScreen } from '#/ui/ScreenPlaceholder';

export default function Route() {
  return <UnbuiltScreen fr="Limites par formule" en="Plan limits" />;
}
