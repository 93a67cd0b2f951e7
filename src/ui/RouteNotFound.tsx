/*
 * Shows the not-found screen, with `goBackOr('/')` as its back action.
 */
import { NotFoundScreen } from './NotFoundScreen';
import { goBackOr } from './navigation';

export function RouteNotFound() {
  return <NotFoundScreen onBack={() => goBackOr('/')} />;
}
