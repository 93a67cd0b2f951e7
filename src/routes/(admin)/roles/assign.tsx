/*
 * Shows the placeholder for assigning a role; it assigns none itself.
 */
import { UnbuiltScreen } from '#/ui/ScreenPlaceholder';

export default function Route() {
  return <UnbuiltScreen fr="Attribuer un rôle" en="Assign a role" />;
}
