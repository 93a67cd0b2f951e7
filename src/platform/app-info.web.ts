import Constants from 'expo-constants';

/** The version that this page was built from: a tab may stay open for weeks. */
export const currentAppVersion = (): string | null => Constants.expoConfig?.version ?? null;
