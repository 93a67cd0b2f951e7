/*
 * Shows the placeholder screen with the titles of product search.
 */
import { UnbuiltScreen } from '#/ui/ScreenPlaceholder';

export default function Route() {
  return <UnbuiltScreen fr="Recherche de produits" en="Product search" />;
}
