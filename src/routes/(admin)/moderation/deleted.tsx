/*
 * Shows the placeholder, titled for deleted accounts and Pages alike.
 */
import { UnbuiltScreen } from '#/ui/ScreenPlaceholder';

export default function Route() {
  return <UnbuiltScreen fr="Comptes et Pages supprimés" en="Deleted accounts and Pages" />;
}
