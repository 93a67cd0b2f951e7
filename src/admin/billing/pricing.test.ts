/*
 * Checks the order that byScanKind gives: kinds by name, then GO, GO_PLUS and GO_DEEP within a
 * kind.
 */
import { expect, it, vi } from 'vitest';

// Sorting makes no call to the client, so an empty object will do.
vi.mock('#/core/client', () => ({ supabase: {} }));

it('lists the scans by kind, then from the lowest quality on', async () => {
  const { byScanKind } = await import('./pricing');
  const skin = (['GO_DEEP', 'GO', 'GO_PLUS'] as const).map((quality) => ({
    action: 'SKIN_ANALYSIS' as const,
    quality,
  }));
  const product = { action: 'PRODUCT_AUTHENTICITY', quality: 'GO_DEEP' } as const;
  expect([...skin, product].sort(byScanKind)).toEqual([product, skin[1], skin[2], skin[0]]);
});
