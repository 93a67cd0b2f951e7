import { expect, test } from 'vitest';
import { pageAllowedPostCtaTypes, postCtaLockReason } from './post-rules.ts';
import { createPostSchema, postBodySchemaFor } from './post-schema.ts';

const ID = '8f7a1c9e-3b52-4d0e-9a61-2c4b5d6e7f80';

test.each([
  [{ type: 'TEXT', body: 'x'.repeat(200) }, []],
  [{ type: 'TEXT', body: 'x'.repeat(201) }, ['002']],
  [{ type: 'TEXT', body: '😀'.repeat(101) }, ['002']],
  [{ type: 'TEXT', body: '  \n' }, ['001']],
  [{ type: 'IMAGE' }, []],
  [{ type: 'VIDEO', body: 'x'.repeat(2500) }, []],
  [{ type: 'IMAGE', body: 'x'.repeat(2501) }, ['002']],
  [{ type: 'IMAGE', body: 'x'.repeat(5000), authorType: 'PAGE' }, []],
  [{ type: 'IMAGE', ctaType: 'BUY_NOW' }, ['005']],
  [{ type: 'IMAGE', ctaType: 'MESSAGE', ctaProductId: ID }, ['005']],
  [{ type: 'IMAGE', ctaType: 'BUY_NOW', ctaProductId: ID }, []],
  [{ type: 'TEXT', ctaType: 'BUY_NOW' }, ['001', '005']],
  [{ type: 'TEXT', authorType: undefined }, ['006']],
  [{ authorType: 'PAGE' }, ['003']],
])('a new post %o fails with %o', (post, codes) => {
  const result = createPostSchema.safeParse({ authorType: 'PROFILE', ...post });
  const found = result.error?.issues.map(
    ({ message }) => message.match(/^ERR-CONTENT-(\d+):/)?.[1],
  );
  expect(found ?? []).toEqual(codes);
});

test('a body that is too long hears of its own limit', () => {
  const result = postBodySchemaFor('PAGE', true).safeParse('x'.repeat(5001));
  expect(result.error?.issues[0]?.message).toBe(
    'ERR-CONTENT-002: le contenu de la publication dépasse 5000 caractères',
  );
});

test('shop buttons need a shop and a plan', () => {
  expect(pageAllowedPostCtaTypes('BOUTIQUE', 'PRO')).toEqual(['MESSAGE', 'VISIT_SHOP', 'BUY_NOW']);
  expect(pageAllowedPostCtaTypes('MARQUE', 'FREE')).toEqual(['MESSAGE']);
  expect(pageAllowedPostCtaTypes('MEDIA', 'BRAND')).toEqual(['MESSAGE']);
  expect(postCtaLockReason('BUY_NOW', 'BOUTIQUE', 'FREE')).toBe('SUBSCRIPTION');
  expect(postCtaLockReason('VISIT_SHOP', 'INFLUENCEUR', 'BUSINESS')).toBe('CATEGORY');
  expect(postCtaLockReason('VISIT_SHOP', null, 'FREE')).toBe('CATEGORY');
  expect(postCtaLockReason('MESSAGE', null, 'FREE')).toBeNull();
});
