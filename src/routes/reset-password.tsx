/*
 * Renders UnbuiltScreen with both titles, on a route outside the sign-in area.
 */
import { UnbuiltScreen } from '#/ui/ScreenPlaceholder';

export default function Route() {
  return <UnbuiltScreen fr="Nouveau mot de passe" en="New password" />;
}
