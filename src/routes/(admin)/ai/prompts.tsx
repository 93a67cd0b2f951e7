/*
 * Renders the placeholder under the title of prompt versions.
 */
import { UnbuiltScreen } from '#/ui/ScreenPlaceholder';

export default function Route() {
  return <UnbuiltScreen fr="Versions d'invites" en="Prompt versions" />;
}
