import { UnbuiltScreen } from '#/ui/ScreenPlaceholder';

export default function Route() {
  return <UnbuiltScreen fr="Exemples de photos" en="Photo examples" />;
}
