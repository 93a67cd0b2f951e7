/*
 * Runs a change through a save that succeeds, one that fails, and one that fails after newer data
 * came in, all on one cache entry, so each step starts from what the last one left.
 */
import { expect, test, vi } from 'vitest';

vi.mock('#/platform/lifecycle', () => ({ connectQueriesToDevice: () => undefined }));
vi.mock('./sign-out', () => ({ onPersonLeaves: () => undefined }));
/**
 * Loading this module calls both mocked functions.
 */
const { queryClient, showWhileSaving } = await import('./query');

const KEY = ['choice'];
const shown = () => queryClient.getQueryData(KEY);
const choose = (value: string, save: () => Promise<unknown>) =>
  showWhileSaving<string>(KEY, () => value, save);

test('a change shows while it is saved, and goes back by itself when it fails', async () => {
  queryClient.setQueryData(KEY, 'before');
  await choose('saved', async () => expect(shown()).toBe('saved'));
  expect(shown()).toBe('saved');

  const offline = () => Promise.reject(new Error('offline'));
  await expect(choose('unsaved', offline)).rejects.toThrow('offline');
  expect(shown()).toBe('saved');

  // The cache no longer holds 'unsaved' when this fails, so 'saved' must not be put back.
  const overtaken = async () => {
    queryClient.setQueryData(KEY, 'newer');
    throw new Error('offline');
  };
  await expect(choose('unsaved', overtaken)).rejects.toThrow('offline');
  expect(shown()).toBe('newer');
});
