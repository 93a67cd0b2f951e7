/*
 * Runs the ticket schema over a valid base ticket with one change per case, and compares the
 * three-digit codes in the error messages, in field order. An empty list means that the ticket
 * passes.
 */
import { expect, it } from 'vitest';
import { submitSupportTicketSchema } from './ticket-schema';

const ticket = { title: ' Bug ', description: 'Rien ne charge.\n' };

// The 1001 emoji take 2002 UTF-16 units, so that case expects length to be counted in units, not
// in visible characters.
it.each<[string, object, string[]]>([
  ['texts between blanks', {}, []],
  ['the longest texts', { title: 'a'.repeat(120), description: 'a'.repeat(2000) }, []],
  ['blanks alone', { title: '  ', description: '\n' }, ['002', '004']],
  ['longer texts', { title: 'a'.repeat(121), description: '😀'.repeat(1001) }, ['003', '005']],
  ['a topic', { topicKey: 'delete_account' }, []],
  ['a topic with a capital letter', { topicKey: 'Delete' }, ['009']],
  ['a topic of several lines', { topicKey: 'delete\n' }, ['009']],
  ['a topic of 61', { topicKey: 'a'.repeat(61) }, ['009']],
  ['three photos', { storagePaths: ['a', 'b', 'c'] }, ['006']],
])('checks %s', (_, change, codes) => {
  const { data, error } = submitSupportTicketSchema.safeParse({ ...ticket, ...change });
  expect(error?.issues.map(({ message }) => message.match(/\d{3}/)![0]) ?? []).toEqual(codes);
  if (data) expect(data.title).toBe(data.title.trim());
});
