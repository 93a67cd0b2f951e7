/*
 * Renders the placeholder screen with the titles for e-mail integrity.
 */
import { UnbuiltScreen } from '#/ui/ScreenPlaceholder';

export default function Route() {
  return <UnbuiltScreen fr="Intégrité des e-mails" en="E-mail integrity" />;
}
