import { expect, test } from 'vitest';
import { itIsTime } from './cool-down.ts';

const [minute, day] = [60_000, 86_400_000];

test.each([
  { days: 2, minutes: 61, is: true, why: 'new players are asked sooner' },
  { days: 3, minutes: 60, is: true, why: 'both limits count as reached' },
  { days: 2, minutes: 59, is: false, why: 'but not at once' },
  { days: 5, minutes: 61, is: false, why: 'the others wait a day' },
  { days: 5, minutes: 1440, is: true, why: 'the day is over' },
  { days: 0, minutes: undefined, is: true, why: 'nobody has asked yet' },
])('after $days days and $minutes minutes: $is, since $why', ({ days, minutes, is }) => {
  const now = days * day;
  expect(itIsTime({ coolDown: 1440, theNewUserCoolDown: 60, theNewUserUpToDays: 3 }, 0, minutes && now - minutes * minute, now)).toBe(is);
});
