import { digest, getRandomValues, randomUUID } from 'expo-crypto';

// What phones lack of the browsers' `crypto`. Without it the auth client makes its one-time secrets of guessable
// numbers, and sends them as they are in place of their hash.
Object.assign(globalThis, { crypto: { getRandomValues, randomUUID, subtle: { digest } } });
