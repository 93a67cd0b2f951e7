import { nativeApplicationVersion } from 'expo-application';

/** The installed version as the store knows it, or none. */
export const currentAppVersion = (): string | null => nativeApplicationVersion;
