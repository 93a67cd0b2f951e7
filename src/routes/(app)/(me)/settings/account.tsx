/*
 * Shows UnbuiltScreen here; the account routes below it have their own screens.
 */
import { UnbuiltScreen } from '#/ui/ScreenPlaceholder';

export default function Route() {
  return <UnbuiltScreen fr="Compte et sécurité" en="Account and security" />;
}
