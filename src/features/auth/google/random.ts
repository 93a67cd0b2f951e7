import { CryptoDigestAlgorithm, digestStringAsync, getRandomBytes } from 'expo-crypto';

/** 32 random bytes as 64 hexadecimal digits. */
export const randomHex = (): string =>
  [...getRandomBytes(32)].map((byte) => byte.toString(16).padStart(2, '0')).join('');

export const sha256Hex = (text: string): Promise<string> =>
  digestStringAsync(CryptoDigestAlgorithm.SHA256, text);
