const isGroup = (segment: string) => segment.startsWith('(');

/**
 * The part of the app that shows the screen at a settled address; undefined for none. `parts` has the
 * route files' names among others, such as "routes/(app)/post/[id]".
 */
export function partAt(address: string, parts: string[]): string | undefined {
  const asked = address.split(/[?#]/)[0]!.split('/').filter(Boolean);
  // The feed has the same address, but for its groups.
  if (asked.length === 0) return 'routes/index';
  const fits = (part: string) => {
    const [area, ...route] = part.split('/');
    if (area !== 'routes') return false;
    // Runs before the stand-ins for what old browsers lack, such as `at`.
    if (route[route.length - 1] === 'index') route.pop();
    // Groups may be left out of an address.
    const segments = route.filter((segment) => !isGroup(segment) || asked.includes(segment));
    return (
      segments.length === asked.length &&
      segments.every((segment, i) => segment === asked[i] || segment.startsWith('['))
    );
  };
  const variables = (part: string) => part.split('[').length;
  return parts.filter(fits).sort((a, b) => variables(a) - variables(b))[0];
}
