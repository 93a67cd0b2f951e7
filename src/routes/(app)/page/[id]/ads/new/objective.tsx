/*
 * Renders PlannedScreen for this route, told apart by its screen code.
 */
import { PlannedScreen } from '#/ui/ScreenPlaceholder';

export default function Route() {
  return <PlannedScreen code="SCREEN-156" />;
}
