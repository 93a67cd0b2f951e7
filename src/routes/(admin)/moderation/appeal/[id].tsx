/*
 * Shows the placeholder for an appeal's ruling; the id isn't read.
 */
import { UnbuiltScreen } from '#/ui/ScreenPlaceholder';

export default function Route() {
  return <UnbuiltScreen fr="Arbitrage de la contestation" en="Appeal ruling" />;
}
