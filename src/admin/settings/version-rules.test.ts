import { expect, it } from 'vitest';
import { checkPolicyDraft, draftOf } from './version-rules';

const STORE = 'https://play.google.com/store/apps/details?id=app';
const STORED = { minVersion: '1.2.3', latestVersion: '1.9.9', storeUrl: STORE };

const check = (change: object, stored = STORED) =>
  checkPolicyDraft({ ...draftOf(stored), ...change }, stored);
const problemsOf = (change: object) =>
  Object.entries(check(change).problems)
    .filter(([, found]) => found)
    .map(([name]) => name);

it.each<[object, string[]]>([
  [{ min: '01.2.3', latest: '9999.9999.9999' }, []],
  [{ min: '1.2' }, ['min']],
  [{ min: '12345.0.0', latest: '1.2.3.4' }, ['min', 'latest']],
  [{ min: '1.9.9' }, []],
  [{ min: '1.10.0' }, ['order']],
  [{ url: '' }, []],
  [{ url: ` ${STORE}&hl=fr ` }, []],
  [{ url: 'https://apps.apple.com/app/id1' }, []],
  [{ url: 'http://play.google.com/store' }, ['url']],
  [{ url: 'https://play.google.com.example.org/store' }, ['url']],
  [{ url: `https://apps.apple.com/${'a'.repeat(251)}` }, ['url']],
])('%j has problems with %j', (change, problems) => {
  expect(problemsOf(change)).toEqual(problems);
});

it('knows a change from blanks, and a higher minimum', () => {
  expect(check({ url: ` ${STORE} ` })).toMatchObject({ isChanged: false, isRaised: false });
  expect(check({ min: '1.2.4' })).toMatchObject({ isChanged: true, isRaised: true });
  expect(check({ min: '1.2.2' }).isRaised).toBe(false);
  expect(check({ url: '' }).policy.storeUrl).toBeNull();
});

it('never blocks the console in which it is set', () => {
  const locksOut = (min: string, running: string | null) =>
    checkPolicyDraft({ ...draftOf(STORED), min }, STORED, running).problems.lockout;
  expect([locksOut('1.9.0', '1.8.9'), locksOut('1.9.0', '1.9.0'), locksOut('1.9.0', null)]).toEqual(
    [true, false, false],
  );
});

it('lets a link of the web app stay that leads to no shop', () => {
  const stored = { ...STORED, storeUrl: 'https://example.org/' };
  expect(check({ min: '1.3.0' }, stored)).toMatchObject({
    isValid: true,
    policy: { storeUrl: 'https://example.org/' },
  });
});
