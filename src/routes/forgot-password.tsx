/*
 * Shows UnbuiltScreen with both titles; the root stack lists this route unguarded.
 */
import { UnbuiltScreen } from '#/ui/ScreenPlaceholder';

export default function Route() {
  return <UnbuiltScreen fr="Mot de passe oublié" en="Forgotten password" />;
}
