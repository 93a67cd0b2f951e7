import { expect, it } from 'vitest';
import { isHttpsUrl, withPrefilledText } from './support-link';

it.each([
  ['https://chat.example/1', undefined, 'https://chat.example/1'],
  ['https://chat.example/1', ' \n ', 'https://chat.example/1'],
  [
    'https://chat.example/1',
    ' été & #1 ',
    'https://chat.example/1?text=%C3%A9t%C3%A9%20%26%20%231',
  ],
  ['https://chat.example/1?app=x', 'a', 'https://chat.example/1?app=x&text=a'],
  ['https://chat.example/1', 'a\ud800', 'https://chat.example/1'],
])('%s with %j opens %s', (link, message, expected) => {
  expect(withPrefilledText(link, message)).toBe(expected);
});

it('cuts a long message after 500 characters, not inside one', () => {
  const link = withPrefilledText('https://chat.example', '💄'.repeat(600));
  expect(new URL(link).searchParams.get('text')).toBe('💄'.repeat(500));
});

it('takes only secure links', () => {
  expect(['HTTPS://a', 'http://a', ' https://a', ''].map(isHttpsUrl)).toEqual([
    true,
    false,
    false,
    false,
  ]);
});
