/*
 * Checks with hand-made data how a brand's site is found, both among Wikidata entities and in a
 * model's answer, and which search queries a brand name gives. Everything is passed in directly,
 * so nothing here touches the network.
 */
import { expect, it } from 'vitest';
import { brandSearchQueries } from '../../../../src/features/scanner/reference/brands';
import {
  parseBrandSiteSearchOutput,
  pickWikidataDomains,
  type WikidataEntity,
} from './brand-sites';

const claim = (value: unknown) => ({ mainsnak: { datavalue: { value } } });
/**
 * The name stands only in an alias, under a label that differs, so a match shows that aliases are
 * read too.
 */
const entity = (type: string, name: string, ...websites: string[]): WikidataEntity => ({
  claims: { P31: [claim({ id: type })], P856: websites.map(claim) },
  labels: { fr: { value: 'Autre' } },
  aliases: { fr: [{ value: name }] },
});

it('takes the sites of businesses that bear the name, .com and .fr first', () => {
  const entities = {
    Q1: entity('Q5', 'Éclat Doré', 'https://person.com'),
    Q2: entity('Q431289', 'Autre marque', 'https://other.com'),
    Q3: entity('Q431289', 'Eclat Doré', 'https://www.e.de', 'https://e.fr/', 'https://e.com'),
    Q4: entity('Q783794', 'Laboratoires Éclat Doré', 'http://e.com', 'https://e.ci'),
    Q5: { labels: {} },
  };
  // Q1 fails on its class and Q2 on its name. Q3 alone gives three hosts; from Q4, e.com would be
  // a duplicate and e.ci would rank fourth, past the limit.
  expect(pickWikidataDomains(entities, 'Éclat Doré')).toEqual(['e.com', 'e.fr', 'e.de']);
  expect(pickWikidataDomains(entities, '')).toEqual([]);
  expect(pickWikidataDomains(null, 'Éclat Doré')).toEqual([]);
});

it.each([
  ['Laboratoires Éclat Doré', ['Éclat Doré', 'Laboratoires Éclat Doré']],
  ['Éclat  Doré', ['Éclat Doré']],
  ['Paris Cosmetics', ['Paris Cosmetics']],
  ['X', []],
])('searches %s by %j', (name, queries) => {
  expect(brandSearchQueries(name)).toEqual(queries);
});

it.each([
  [{ found: true, domain: 'https://www.e.com/fr' }, 'e.com'],
  [{ found: 'true', domain: 'e.com' }, null],
  [{ found: true, domain: 'http://127.0.0.1/' }, null],
  [null, null],
  ['e.com', null],
])('reads %j as %s', (answer, domain) => {
  expect(parseBrandSiteSearchOutput(answer)).toBe(domain);
});
