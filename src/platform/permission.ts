import { Linking } from 'react-native';

interface Permission {
  granted: boolean;
  canAskAgain: boolean;
}

/** Asks for a permission. After two refusals Android asks no more, and leaves it to its settings: those open then. */
export async function requestPermission(
  read: () => Promise<Permission>,
  ask: () => Promise<Permission>,
): Promise<boolean> {
  const known = await read();
  if (known.granted) return true;
  if (known.canAskAgain) return (await ask()).granted;
  await Linking.openSettings();
  return false;
}
