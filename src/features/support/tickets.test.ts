/*
 * Checks how `ticketPhotosQuery` treats a failed signing request: a missing photo is dropped,
 * while any other failure rejects the whole query.
 */
import { QueryClient } from '@tanstack/react-query';
import { expect, it, vi } from 'vitest';
import { ticketPhotosQuery } from './tickets';

vi.mock('#/core/client', () => ({}));
vi.mock('#/ui/media/image-compression', () => ({}));
vi.mock('#/ui/media/upload', () => ({
  createSupportMediaSignedUrl: async (path: string) => {
    if (path === 'gone') throw new Error('Object not found');
    if (path === 'lost') throw new Error('Failed to fetch');
    return `https://photos.example/${path}`;
  },
}));

/**
 * A new client per read keeps results out of a shared cache, and without retries the rejection
 * arrives at once.
 */
const read = (...paths: string[]) =>
  new QueryClient({ defaultOptions: { queries: { retry: false } } }).fetchQuery(
    ticketPhotosQuery(paths),
  );

it('leaves out a photo that is gone, but takes none for gone that could not be asked for', async () => {
  expect(await read('a', 'gone')).toEqual(['https://photos.example/a']);
  await expect(read('a', 'lost')).rejects.toThrow('Failed to fetch');
});
