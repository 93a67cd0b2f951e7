import { describe, expect, it } from 'vitest';
import { isNameLike, stripDisallowedNameChars } from './name-rule';
import { hashStringToIndex, initialsOf } from './parts/initials';
import { addTag, typeTags } from './parts/tags';

describe('names', () => {
  it.each([
    ["L'Éclat d’Awa & Cie.", true],
    ['Ọlá 美しい', true],
    ['', false],
    [' - & ', false],
    ['awa@home', false],
    ['Awa 💄', false],
    ['Awa\nDiop', false],
  ])('%j is a name: %s', (text, expected) => {
    expect(isNameLike(text)).toBe(expected);
  });

  it('strips what a name may not hold and nothing else', () => {
    expect(stripDisallowedNameChars(' A_w#a 💄 (1°)')).toBe(' Awa  (1°)');
  });
});

describe('avatars without a picture', () => {
  it.each([
    ['  awa marie  diop ', 'AD'],
    ['awa', 'AW'],
    ['é', 'É'],
    ['   ', '?'],
    ['𝒜wa 𝒟iop', '𝒜𝒟'],
  ])('%j has the initials %s', (name, initials) => {
    expect(initialsOf(name)).toBe(initials);
  });

  it('keeps a seed’s colour for good', () => {
    // Known values of 32-bit FNV-1a: "a" is e40c292c, "foobar" is bf9cf968.
    expect(hashStringToIndex('', 8)).toBe(5);
    expect(hashStringToIndex('a', 1000)).toBe(Math.abs(0xe40c292c | 0) % 1000);
    expect(hashStringToIndex('foobar', 1000)).toBe(Math.abs(0xbf9cf968 | 0) % 1000);
  });
});

describe('tags', () => {
  it('ends a tag at each comma and goes on with the rest', () => {
    expect(typeTags([], 'acné, peau sèche,tei')).toEqual({
      tags: ['acné', 'peau sèche'],
      pending: 'tei',
    });
  });

  it('leaves the list itself unchanged by a repeat or a blank', () => {
    const tags = ['acné'];
    expect(addTag(tags, ' acné ')).toBe(tags);
    expect(typeTags(tags, ' ,acné,').tags).toBe(tags);
  });

  it('cuts at 40 code units without halving a character', () => {
    const letters = 'a'.repeat(39);
    expect(typeTags([], `${letters}bc`).pending).toBe(`${letters}b`);
    expect(typeTags([], `${letters}𝒜`).pending).toBe(letters);
  });
});
