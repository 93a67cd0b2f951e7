import { router } from 'expo-router';
import { useStaffRights } from '../roles';
import { type NavKey, PLACES } from './nav';

/** The way to a place of the console; none where the person's roles don't let them in. */
export function useWays() {
  const may = useStaffRights();
  return (to: NavKey): (() => void) | undefined => {
    const [, href, , permission] = PLACES[to];
    return !permission || may(permission) ? () => router.push(href) : undefined;
  };
}
