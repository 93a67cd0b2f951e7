import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, it } from 'vitest';
import { allTexts } from '#/i18n/all-texts';
import first from '#/i18n/fr/first';
import later from '#/i18n/fr/later';
import { ERROR_RULES } from './error-rules';
import { classifySupabaseError } from './errors';

it('has a text for every failure that the app tells apart', () => {
  const known = Object.keys(allTexts(first, later).common.error);
  expect(known).toEqual(expect.arrayContaining(ERROR_RULES.map(([, key]) => key)));
});

it('has a text for every refusal of the database', () => {
  const migrations = join(import.meta.dirname, '../../supabase/migrations');
  const codes = readdirSync(migrations).flatMap(
    (file) => readFileSync(join(migrations, file), 'utf8').match(/ERR-[A-Z-]+-\d+/g) ?? [],
  );
  expect(codes).toContain('ERR-CONTENT-009');
  expect(codes.filter((code) => classifySupabaseError(code) === 'generic')).toEqual([]);
});
