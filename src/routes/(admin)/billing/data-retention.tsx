/*
 * Shows the placeholder screen under the heading of data retention.
 */
import { UnbuiltScreen } from '#/ui/ScreenPlaceholder';

export default function Route() {
  return <UnbuiltScreen fr="Conservation des données" en="Data retention" />;
}
