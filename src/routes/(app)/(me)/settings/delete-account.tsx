/*
 * Renders UnbuiltScreen with both titles; nothing here touches the account.
 */
import { UnbuiltScreen } from '#/ui/ScreenPlaceholder';

export default function Route() {
  return <UnbuiltScreen fr="Supprimer mon compte" en="Delete my account" />;
}
