/*
 * Renders the placeholder, titled for the health of push dispatch.
 */
import { UnbuiltScreen } from '#/ui/ScreenPlaceholder';

export default function Route() {
  return <UnbuiltScreen fr="Santé du dispatch push" en="Push dispatch health" />;
}
