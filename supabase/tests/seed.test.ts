/*
 * Fills a backend with the demo data and checks that it can be shown: the announced logins work,
 * their feeds are full, the pictures exist and the scan verdicts are varied. Seeding happens once,
 * before the tests, which only read from it.
 */
import { expect, it } from 'vitest';
import { clientOf } from '../../tests/backend.ts';
import { testBackend } from '../../tests/test-backend.ts';
import { DEMO_LOGINS, DEMO_PASSWORD, seedDemo } from '../seed/index.ts';

const backend = await testBackend();
await seedDemo(backend);

it('lets every announced person sign in to a feed with pictures that exist', async () => {
  for (const { email } of DEMO_LOGINS) {
    // A new client for each login keeps one person's session from serving the next.
    const client = clientOf(backend);
    const { error } = await client.auth.signInWithPassword({ email, password: DEMO_PASSWORD });
    expect(error).toBeNull();
    const { data: feed } = await client.rpc('get_feed', { p_limit: 50 });
    expect(feed).toHaveLength(50);
  }
  // Returns the picture addresses that have no stored object, written as bucket, slash, name. A
  // null avatar or cover of a Page that is not deleted is returned too, since null equals nothing.
  const { rows } = await backend.db.query(
    `select url from (
       select url from post_media union select url from product_media
       union select avatar_url from profile_photos
       union select unnest(array[avatar_url, cover_url]) from pages where deleted_at is null) used
     where not exists (select from storage.objects where bucket_id || '/' || name = url)`,
  );
  expect(rows).toEqual([]);
});

it('shows each kind of verdict on a product', async () => {
  const { rows } = await backend.db.query<{ decisions: string[] }>(
    'select array_agg(decision order by decision) as decisions from product_authenticity_scans',
  );
  // Nothing removes duplicates here, so a second scan with the same verdict would fail this as
  // well.
  expect(rows[0]?.decisions).toEqual(['AUTHENTIC', 'COUNTERFEIT', 'INSUFFICIENT', 'SUSPICIOUS']);
});
