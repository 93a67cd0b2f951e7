/*
 * Shows the placeholder with one title, the same in both languages.
 */
import { UnbuiltScreen } from '#/ui/ScreenPlaceholder';

export default function Route() {
  return <UnbuiltScreen fr="RO Rededuze" en="RO Rededuze" />;
}
