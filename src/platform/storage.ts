import AsyncStorage from '@react-native-async-storage/async-storage';

const keysFrom = async (prefix: string) =>
  (await AsyncStorage.getAllKeys()).filter((key) => key.startsWith(prefix));

/** Plain values that stay on the device until the app is removed. */
export const storage = {
  getItem: (key: string) => AsyncStorage.getItem(key),
  setItem: (key: string, value: string) => AsyncStorage.setItem(key, value),
  removeItem: (key: string) => AsyncStorage.removeItem(key),
  /** The values of all keys that begin so. */
  async getAll(prefix: string): Promise<string[]> {
    const entries = await AsyncStorage.multiGet(await keysFrom(prefix));
    return entries.flatMap(([, value]) => value ?? []);
  },
  removeAll: async (prefix: string) => AsyncStorage.multiRemove(await keysFrom(prefix)),
};
