import { UnbuiltScreen } from '#/ui/ScreenPlaceholder';

export default function Route() {
  return <UnbuiltScreen fr="Vérification de l'e-mail" en="E-mail check" />;
}
