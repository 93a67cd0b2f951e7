import { UnbuiltScreen } from '#/ui/ScreenPlaceholder';

export default function Route() {
  return <UnbuiltScreen fr="Écrire à l'acheteur·euse" en="Message the buyer" />;
}
