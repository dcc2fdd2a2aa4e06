import { expect, test } from 'vitest';
import type { AllowNotificationsSource } from './api.ts';
import { type Closes, shouldBeProcessed, type Situation } from './decision.ts';

const day = 86_400_000;
const now = 100 * day;
const ago = (days: number) => now - days * day;
const usual: Situation = {
  isPushEnabledForPlayer: true,
  isNotificationsEnabled: false,
  isSecondVersion: false,
  isFirstLogin: false,
  isOnBoardingTutorialAvailable: false,
  checkCount: 0,
  lastCheck: 0,
  reaskIn: [0, day, 7 * day],
  cooldownAfter: 5,
  closes: {},
};
const second = (closes: Closes | undefined) => ({ isSecondVersion: true, closes });

test.each<[string, AllowNotificationsSource, Partial<Situation>, boolean]>([
  ['never asked', 'LOTTO_BONUS', {}, true],
  ['outside the segment', 'ON_BOARDING_TUTORIAL', { isPushEnabledForPlayer: false }, false],
  ['allowed already', 'LOGIN', { isNotificationsEnabled: true }, false],
  ['first login', 'LOGIN', { isFirstLogin: true }, false],
  ['during the onboarding', 'LOTTO_BONUS', { isOnBoardingTutorialAvailable: true }, false],
  ['the universal popup belongs to the second version', 'UNIVERSAL_POPUP', {}, false],
  ['the last interval holds for all later ones', 'LOGIN', { checkCount: 4, lastCheck: ago(6) }, false],
  ['that interval has passed', 'LOGIN', { checkCount: 4, lastCheck: ago(7) }, true],
  ['asked often enough', 'LOGIN', { checkCount: 5 }, false],
  ['second version, another source', 'LOGIN', second({}), false],
  ['never closed', 'UNIVERSAL_POPUP', second({}), true],
  ['no storage', 'UNIVERSAL_POPUP', second(undefined), false],
  ['closed in the future', 'UNIVERSAL_POPUP', second({ first: ago(-1) }), false],
  ['first phase, rested', 'UNIVERSAL_POPUP', second({ first: ago(10), nearest: ago(3) }), true],
  ['second phase rests longer', 'UNIVERSAL_POPUP', second({ first: ago(20), nearest: ago(3) }), false],
  ['second phase without a nearest close', 'UNIVERSAL_POPUP', second({ first: ago(20) }), true],
])('%s', (_, source, situation, isInvited) => {
  expect(shouldBeProcessed(source, { ...usual, ...situation }, now)).toBe(isInvited);
});
