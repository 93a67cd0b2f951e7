/*
 * Shows the placeholder screen, titled for the search of Pages.
 */
import { UnbuiltScreen } from '#/ui/ScreenPlaceholder';

export default function Route() {
  return <UnbuiltScreen fr="Recherche de Pages" en="Page search" />;
}
