import { UnbuiltScreen } from '#/ui/ScreenPlaceholder';

export default function Route() {
  return <UnbuiltScreen fr="En attente de confirmation" en="Awaiting confirmation" />;
}
