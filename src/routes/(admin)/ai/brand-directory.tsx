/*
 * Shows the placeholder screen with the brand directory's two titles.
 */
import { UnbuiltScreen } from '#/ui/ScreenPlaceholder';

export default function Route() {
  return <UnbuiltScreen fr="Annuaire des marques" en="Brand directory" />;
}
