/*
 * Renders the same placeholder for whichever case the path names.
 */
import { UnbuiltScreen } from '#/ui/ScreenPlaceholder';

export default function Route() {
  return <UnbuiltScreen fr="Dossier de modération" en="Moderation case" />;
}
