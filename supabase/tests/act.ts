import type { Home, Person } from '../../tests/person.ts';

/** One statement as this person, or as a visitor: what row rules and grants make of it. */
export async function act<Row = Record<string, unknown>>(
  backend: Home,
  person: Person | null,
  sql: string,
  params: unknown[] = [],
  claims: Record<string, unknown> = {},
): Promise<Row[]> {
  const caller = person
    ? { role: 'authenticated' as const, claims: { sub: person.id, aal: 'aal1', ...claims } }
    : { role: 'anon' as const };
  return backend.db.run(caller, async (tx) => (await tx.query<Row>(sql, params)).rows);
}
