/*
 * Shows the same placeholder for each support ticket, its id unread.
 */
import { UnbuiltScreen } from '#/ui/ScreenPlaceholder';

export default function Route() {
  return <UnbuiltScreen fr="Détail du ticket de support" en="Support ticket detail" />;
}
