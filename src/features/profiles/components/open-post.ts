/*
 * Pushes the post onto the history, so going back returns to the list it was opened from.
 */
import { router } from 'expo-router';

export const openPost = (id: string) =>
  router.push({ pathname: '/(app)/(feed)/post/[id]', params: { id } });
