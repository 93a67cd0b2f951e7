import { deleteItemAsync, getItemAsync, setItemAsync } from 'expo-secure-store';

/** Values that only this app may read, encrypted by the device. */
export const secureStore = {
  getItem: (key: string) => getItemAsync(key),
  setItem: (key: string, value: string) => setItemAsync(key, value),
  removeItem: (key: string) => deleteItemAsync(key),
};
