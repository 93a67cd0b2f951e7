import { UnbuiltScreen } from '#/ui/ScreenPlaceholder';

export default function Route() {
  return <UnbuiltScreen fr="Mot de passe" en="Password" />;
}
