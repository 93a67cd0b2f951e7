import { UnbuiltScreen } from '#/ui/ScreenPlaceholder';

export default function Route() {
  return <UnbuiltScreen fr="Résilier l'abonnement" en="Cancel the subscription" />;
}
