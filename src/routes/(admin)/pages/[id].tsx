/*
 * Renders the placeholder for a Page's detail, whatever the id.
 */
import { UnbuiltScreen } from '#/ui/ScreenPlaceholder';

export default function Route() {
  return <UnbuiltScreen fr="Fiche Page" en="Page detail" />;
}
