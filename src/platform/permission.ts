import { Linking } from 'react-native';

interface Permission {
  granted: boolean;
  canAskAgain: boolean;
}

/**
 * Asks for a permission. After two refusals Android asks no more, and leaves it to its settings: those open then. Before
 * it is asked, it says the same of a permission that was given only for that time.
 */
export async function requestPermission(
  read: () => Promise<Permission>,
  ask: () => Promise<Permission>,
): Promise<boolean> {
  const known = await read();
  if (known.granted) return true;
  const { granted, canAskAgain } = await ask();
  if (!granted && !known.canAskAgain && !canAskAgain) await Linking.openSettings();
  return granted;
}
