/*
 * Presses three values at once: 'a' is under way when 'b' and 'c' come, so 'c' replaces 'b' before
 * that was sent, and the first call answers for 'c'.
 */
import { expect, it } from 'vitest';
import { lastWins } from './last-wins';

it('sends the last of what is pressed meanwhile, and tells how that went', async () => {
  const sent: string[] = [];
  const press = lastWins(async (value: string) => {
    sent.push(value);
    await Promise.resolve();
    if (value !== 'c') throw value;
  });
  const outcomes = await Promise.all([press('a'), press('b'), press('c')]);
  expect(sent).toEqual(['a', 'c']);
  expect(outcomes).toEqual([{}, undefined, undefined]);
  expect(await press('d')).toEqual({ failure: 'd' });
});
