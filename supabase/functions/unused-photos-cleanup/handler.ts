import { z } from 'zod';
import { endpoint } from '../_shared/endpoint.ts';
import { unwrap } from '../_shared/errors.ts';

/** Deletes the pictures that nothing uses any more. The database lists them for the scheduler alone. */
export const handler = endpoint(z.object({}), async (_, { caller }) => {
  let removed = 0;
  for (;;) {
    const photos = unwrap(await caller.rpc('list_unused_photos'));
    const bucket = photos[0]?.bucket_id;
    if (!bucket) return { removed };
    const names = photos.flatMap(({ bucket_id, name }) =>
      name && bucket_id === bucket ? name : [],
    );
    const gone = unwrap(await caller.storage.from(bucket).remove(names));
    if (gone.length === 0) throw new Error(`${names.length} photos can't be deleted`);
    removed += gone.length;
  }
});
