import { NotFoundScreen } from '#/ui/NotFoundScreen';
import { goBackOr } from '#/ui/navigation';

export function RouteNotFound() {
  return <NotFoundScreen onBack={() => goBackOr('/')} />;
}
