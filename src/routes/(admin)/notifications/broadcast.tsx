/*
 * Shows the placeholder for broadcast notifications; nothing is sent from here.
 */
import { UnbuiltScreen } from '#/ui/ScreenPlaceholder';

export default function Route() {
  return <UnbuiltScreen fr="Notifications de diffusion" en="Broadcast notifications" />;
}
