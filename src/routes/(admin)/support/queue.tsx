/*
 * Fills this route with the shared UnbuiltScreen, titled in French and English.
 */
import { UnbuiltScreen } from '#/ui/ScreenPlaceholder';

export default function Route() {
  return <UnbuiltScreen fr="Tickets de support" en="Support tickets" />;
}
