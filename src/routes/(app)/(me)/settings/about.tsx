/*
 * Puts UnbuiltScreen on this settings route, with both titles passed as props.
 */
import { UnbuiltScreen } from '#/ui/ScreenPlaceholder';

export default function Route() {
  return <UnbuiltScreen fr="À propos" en="About" />;
}
