/*
 * Renders the placeholder screen under the title of suspicious probing.
 */
import { UnbuiltScreen } from '#/ui/ScreenPlaceholder';

export default function Route() {
  return <UnbuiltScreen fr="Sondages suspects" en="Suspicious probing" />;
}
