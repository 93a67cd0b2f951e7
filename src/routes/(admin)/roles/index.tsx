/*
 * Renders the placeholder screen, titled for the admin roles.
 */
import { UnbuiltScreen } from '#/ui/ScreenPlaceholder';

export default function Route() {
  return <UnbuiltScreen fr="Rôles d'administration" en="Admin roles" />;
}
