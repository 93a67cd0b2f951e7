/** The handle that a person's name suggests; "" when it makes none. */
export function suggestHandleFromName(name: unknown): string {
  if (typeof name !== 'string') return '';
  const handle = name
    .normalize('NFD')
    .toLowerCase()
    .replace(/[^a-z0-9]/g, '')
    .slice(0, 30);
  return handle.length >= 3 && /[a-z]/.test(handle) ? handle : '';
}
