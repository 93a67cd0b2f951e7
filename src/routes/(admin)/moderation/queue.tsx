/*
 * Renders the placeholder under the moderation queue's title, loading no cases.
 */
import { UnbuiltScreen } from '#/ui/ScreenPlaceholder';

export default function Route() {
  return <UnbuiltScreen fr="File de modération" en="Moderation queue" />;
}
