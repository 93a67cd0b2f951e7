import { expect, it } from 'vitest';
import { changesSince, sharedChangesSince } from './changes-since';

const START = { name: 'Baume', price: 500, before: null as number | null, tags: ['a'] };

it('sends what differs from the start, with what belongs to it', () => {
  const changes = changesSince(() => START, [['price', 'before']]);
  expect(changes({ ...START, tags: ['a'] })).toEqual({});
  expect(changes({ ...START, price: 600 })).toEqual({ price: 600, before: null });
});

it('sends again what was typed back after an answer that may have been lost', () => {
  const changes = changesSince(() => START);
  changes({ ...START, name: 'Huile' });
  expect(changes(START)).toEqual({ name: 'Baume' });
});

it('sends everything where the start breaks a rule of today', () => {
  const changes = changesSince<typeof START>(() => {
    throw new Error('trop court');
  });
  expect(changes(START)).toEqual(START);
});

it('tells what the form knew of lists and addresses, and what it may have stored itself', () => {
  const start = { tags: ['a'], address: { street: 'Rue 1', city: 'Pointe-Noire' } };
  const changes = sharedChangesSince(() => start);
  expect(changes({ ...start, tags: ['a', 'b'] })).toEqual({
    change: { tags: ['a', 'b'] },
    known: { tags: ['a'] },
  });
  const address = { ...start.address, city: 'Brazzaville' };
  expect(changes({ tags: ['a'], address })).toEqual({
    change: { tags: ['a'], address },
    known: { tags: ['a', 'b'], address: start.address },
  });
  // Typed back after an answer that may have been lost: it has to be set again.
  expect(changes(start).known.address).toEqual({ street: 'Rue 1' });
});
