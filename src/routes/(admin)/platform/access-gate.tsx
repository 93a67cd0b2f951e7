/*
 * Renders the placeholder for access restrictions, and changes none itself.
 */
import { UnbuiltScreen } from '#/ui/ScreenPlaceholder';

export default function Route() {
  return <UnbuiltScreen fr="Restrictions d'accès" en="Access restrictions" />;
}
