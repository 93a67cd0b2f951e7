/*
 * Shows the placeholder under the audit log's title, reading no entries.
 */
import { UnbuiltScreen } from '#/ui/ScreenPlaceholder';

export default function Route() {
  return <UnbuiltScreen fr="Journal d'audit" en="Audit log" />;
}
