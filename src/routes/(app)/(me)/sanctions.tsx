import { UnbuiltScreen } from '#/ui/ScreenPlaceholder';

export default function Route() {
  return <UnbuiltScreen fr="Mes sanctions" en="My sanctions" />;
}
