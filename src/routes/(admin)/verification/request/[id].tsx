/*
 * Renders UnbuiltScreen with two titles; the id in the address isn't read.
 */
import { UnbuiltScreen } from '#/ui/ScreenPlaceholder';

export default function Route() {
  return <UnbuiltScreen fr="Demande de vérification" en="Verification request" />;
}
