import { expect, it } from 'vitest';
import { foldText } from '#/ui/fold-text';
import { previewRatio } from './photo-ratio';

it.each([
  [1080, 1350, 0.8],
  [1080, 1920, 0.8],
  [894, 1000, 0.8],
  [900, 1000, 1],
  [1920, 1080, 1],
  [null, 1000, 1],
  [0, 1000, 1],
])('frames a photo of %s by %s', (width, height, ratio) => {
  expect(previewRatio(width, height)).toBe(ratio);
});

it.each([
  ['12345', null],
  ['123456', '12345…'],
  ['123 \n6', '123…'],
  ['1234😍', '1234…'],
])('folds %j after five', (text, folded) => {
  expect(foldText(text, 5)).toBe(folded);
});
