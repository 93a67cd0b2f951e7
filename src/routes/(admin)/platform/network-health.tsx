/*
 * Shows the placeholder for network health, without measuring anything itself.
 */
import { UnbuiltScreen } from '#/ui/ScreenPlaceholder';

export default function Route() {
  return <UnbuiltScreen fr="Santé réseau" en="Network health" />;
}
