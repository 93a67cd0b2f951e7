/*
 * Renders the placeholder, titled as the financial dashboard.
 */
import { UnbuiltScreen } from '#/ui/ScreenPlaceholder';

export default function Route() {
  return <UnbuiltScreen fr="Tableau de bord financier" en="Billing dashboard" />;
}
