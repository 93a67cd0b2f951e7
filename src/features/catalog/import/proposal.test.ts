import { expect, it } from 'vitest';
import {
  classifyProductImportFailure,
  type ImportForm,
  type ProductImportProposal,
  planProductImportFill,
} from './proposal';

const EMPTY: ImportForm = {
  name: '',
  brand: ' ',
  categories: [],
  customCategory: '',
  skinTypes: [],
  ageGroups: [],
  quantity: '',
  description: '',
  howToUse: '',
};
const PROPOSAL: ProductImportProposal = {
  name: 'Sérum éclat',
  brand: 'Ndolo Beauté',
  categories: ['SERUM'],
  skinTypes: [],
  ageGroups: ['ADULTE'],
  quantity: null,
  description: ' ',
  howToUse: 'Trois gouttes le matin.',
  howToUseSource: 'GENERAL',
};

it('fills what is empty, and keeps what was entered', () => {
  expect(planProductImportFill({ ...EMPTY, name: 'Mon sérum' }, PROPOSAL)).toEqual({
    fill: {
      brand: 'Ndolo Beauté',
      categories: ['SERUM'],
      ageGroups: ['ADULTE'],
      howToUse: 'Trois gouttes le matin.',
    },
    filled: ['brand', 'categories', 'ageGroups', 'howToUse'],
    keptExisting: ['name'],
    howToUseNeedsCheck: true,
  });
  const full = { ...EMPTY, ...PROPOSAL, brand: 'x', quantity: '', customCategory: '' };
  const plan = planProductImportFill(full, PROPOSAL);
  expect([plan.fill, plan.howToUseNeedsCheck]).toEqual([{}, false]);
});

it.each([
  ['Maquillage', [], { categories: ['AUTRE'], customCategory: 'Maquillage' }],
  [' ', [], {}],
  ['Maquillage', ['SAVON'], {}],
])('takes the free category "%s" where %j is chosen: %j', (customCategory, categories, fill) => {
  const proposal = { ...PROPOSAL, categories: [], customCategory };
  const plan = planProductImportFill({ ...EMPTY, categories }, proposal);
  const { categories: filled, customCategory: text } = plan.fill;
  expect(JSON.parse(JSON.stringify({ categories: filled, customCategory: text }))).toEqual(fill);
});

it.each([
  ['ERR-IMPORT-001: plus de crédit', 'noCredit'],
  ['ERR-IMPORT-020: plusieurs produits', 'multiple'],
  ['ERR-IMPORT-099: autre', null],
  ['Failed to fetch', null],
])('%s is %s', (message, kind) => {
  expect(classifyProductImportFailure(message)).toBe(kind);
});
