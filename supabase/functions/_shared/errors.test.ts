/*
 * Holds `unwrap` to two rules: its error names the message and code without the row's details, and
 * a storage error without a code still yields its status.
 */
import { inspect } from 'node:util';
import { expect, it } from 'vitest';
import { unwrap } from './errors.ts';

it('keeps the rows that a database error quotes out of the logs', () => {
  const error = {
    message: 'new row violates check constraint "zone"',
    code: '23514',
    details: 'Failing row contains ({"skinType": "mixte"})',
  };
  try {
    unwrap({ data: null, error });
    expect.unreachable();
  } catch (failure) {
    // Inspected deeply, so that details tucked into a nested property would show.
    const logged = inspect(failure, { depth: 9 });
    expect(logged).toMatch(/constraint "zone" 23514/);
    expect(logged).not.toMatch(/skinType/);
  }
});

it('tells the caller that the storage refuses their token', () => {
  const error = { message: 'jwt expired', statusCode: '403' };
  expect(() => unwrap({ data: null, error })).toThrow(expect.objectContaining({ status: 403 }));
});
