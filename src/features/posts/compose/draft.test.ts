import { expect, test } from 'vitest';
import { changeDraft, type Draft, EMPTY_DRAFT, isReady } from './draft';

const photo = {} as Draft['photos'][number];
const change = (draft: Partial<Draft>, next: Partial<Draft>) =>
  changeDraft({ ...EMPTY_DRAFT, ...draft }, next, 'PAGE');

test('going back to a text post cuts the caption, between characters', () => {
  const caption = `${'x'.repeat(199)}😀 and more`;
  const text = change({ type: 'IMAGE', text: caption, photos: [photo] }, { type: 'TEXT' });
  expect(text).toMatchObject({ text: 'x'.repeat(199), photos: [photo] });
  expect(changeDraft(text, { type: 'IMAGE' }, 'PAGE').text).toHaveLength(199);
});

test('the photos of a product go with the choice of that product', () => {
  const featured = change({ ctaType: 'BUY_NOW', productId: 'a' }, { usesProductPhotos: true });
  expect(featured).toMatchObject({ type: 'IMAGE', usesProductPhotos: true });
  expect(changeDraft(featured, { text: 'x' }, 'PAGE').usesProductPhotos).toBe(true);
  expect(changeDraft(featured, { productId: 'a' }, 'PAGE').usesProductPhotos).toBe(false);
  for (const ctaType of ['MESSAGE', null] as const) {
    expect(changeDraft(featured, { ctaType }, 'PAGE')).toMatchObject({
      productId: null,
      usesProductPhotos: false,
    });
  }
});

test.each<[Partial<Draft>, number, boolean]>([
  [{ text: ' \n ' }, 0, false],
  [{ text: 'Bonjour' }, 0, true],
  [{ type: 'IMAGE', text: 'Bonjour' }, 0, false],
  [{ type: 'IMAGE' }, 1, true],
  [{ text: 'Bonjour', ctaType: 'BUY_NOW' }, 0, false],
  [{ text: 'Bonjour', ctaType: 'BUY_NOW', productId: 'a' }, 0, true],
])('%o with %i photos can be published: %s', (draft, photos, ready) => {
  expect(isReady({ ...EMPTY_DRAFT, ...draft }, photos)).toBe(ready);
});
