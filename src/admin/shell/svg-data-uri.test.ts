/*
 * Runs the decoder over percent-encoded, base64, damaged and foreign addresses and compares the
 * exact string, or null, that it returns.
 */
import { expect, it } from 'vitest';
import { decodeSvgDataUri } from './svg-data-uri';

/**
 * A match on `width` alone would hit `stroke-width` first and build a frame of 2 instead of 200.
 */
const plain = '<svg stroke-width="2" width="200" height="200"><path/></svg>';
const framed = '<svg viewBox="0 0 200 200" stroke-width="2" width="200" height="200"><path/></svg>';

it.each([
  ['percent-encoded', `data:image/svg+xml;utf-8,${encodeURIComponent(plain)}`, framed],
  ['with a frame of its own', `data:image/svg+xml,${encodeURIComponent(framed)}`, framed],
  ['in base64', `data:image/svg+xml;base64,${btoa(plain)}`, plain],
  ['without a size', 'data:image/svg+xml,<svg/>', '<svg/>'],
  ['damaged', 'data:image/svg+xml,%E0%A4%A', null],
  ['of another kind', 'data:image/png;base64,AAAA', null],
  ['without content', 'data:image/svg+xml', null],
])('reads a drawing %s', (_, uri, svg) => {
  expect(decodeSvgDataUri(uri)).toBe(svg);
});
