/*
 * Renders the placeholder for post search; it takes no query.
 */
import { UnbuiltScreen } from '#/ui/ScreenPlaceholder';

export default function Route() {
  return <UnbuiltScreen fr="Recherche de publications" en="Post search" />;
}
