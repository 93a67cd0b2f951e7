import { UnbuiltScreen } from '#/ui/ScreenPlaceholder';

export default function Route() {
  return <UnbuiltScreen fr="Analyse de peau" en="Skin analysis" />;
}
