/*
 * Puts the placeholder where pending ingredients are to be found.
 */
import { UnbuiltScreen } from '#/ui/ScreenPlaceholder';

export default function Route() {
  return <UnbuiltScreen fr="Ingrédients en attente" en="Pending ingredients" />;
}
