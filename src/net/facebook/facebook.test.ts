import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { GameServer, startGame } from '../../framework/testkit.ts';
import { facebookAuth, getAuthResponse, setAuthResponse } from './auth.ts';
import { installGraphApiCache } from './graph-cache.ts';
import type { FacebookSdk } from './sdk.ts';
import { SocialNetwork } from './social-network.ts';
import { toSocialGender } from './social-user.ts';
import { getIsMobile, getVar } from './variables.ts';

beforeEach(() => void vi.useFakeTimers({ now: Date.parse('2026-01-01T00:00:00Z') }));
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  for (const key of ['auth', 'expirationStamp', 'hashKey'] as const) delete facebookAuth[key];
});

test.each([
  { given: '60', seconds: 60 },
  { given: '2026-01-01T01:00:00Z', seconds: 3600 },
  { given: '2025-12-31T23:59:00Z', seconds: -60 },
  { given: 90, seconds: 90 },
])('a login that expires in $given ends after $seconds s', ({ given, seconds }) => {
  setAuthResponse({ userID: '7', expiresIn: given });
  expect([getAuthResponse()?.expiresIn, facebookAuth.expirationStamp! - Date.now() / 1000]).toEqual([seconds, seconds]);
});

test('a limited login keeps the end that was known; what says nothing of a login changes nothing', () => {
  setAuthResponse({ accessToken: 'a', expiresIn: 60 });
  const { expirationStamp } = facebookAuth;
  setAuthResponse({ authToken: 'b' });
  setAuthResponse({ userID: '7' });
  setAuthResponse(null);
  expect([getAuthResponse(), facebookAuth.expirationStamp]).toEqual([{ authToken: 'b' }, expirationStamp]);
});

test("the login's variables count first, and only a true in small letters makes a phone", () => {
  vi.stubGlobal('app_vars', { is_mobile: 'true', language: 'en' });
  const isMobile = [getIsMobile()];
  vi.stubGlobal('flash_vars', { is_mobile: 'True' });
  expect([...isMobile, getIsMobile(), getVar('language'), getVar('other')]).toEqual([true, false, 'en', null]);
});

test('the network is asked once for what ten screens show, and again after a failure or with a new cache', async () => {
  const api = vi.fn<FacebookSdk['api']>().mockRejectedValueOnce(new Error('down')).mockResolvedValue({ data: [] });
  const sdk = { api } as Partial<FacebookSdk> as FacebookSdk;
  vi.stubGlobal('facebookSdk', sdk);
  installGraphApiCache({ keepMs: 1000, size: 5 });
  await expect(sdk.api('me', 'GET', {})).rejects.toThrow('down');
  await Promise.all([sdk.api('me', 'GET', {}), sdk.api('me', 'GET', {})]);
  const before = api.mock.calls.length;
  installGraphApiCache({ keepMs: 1000, size: 5 });
  await sdk.api('me', 'GET', {});
  expect([before, api.mock.calls.length]).toEqual([2, 3]);
});

test('what the player has just allowed counts at once, though the network was asked a moment ago', async () => {
  const grants: object[] = [];
  const sdk = { api: async () => ({ data: [...grants] }) } as Partial<FacebookSdk> as FacebookSdk;
  vi.stubGlobal('facebookSdk', sdk);
  installGraphApiCache({ keepMs: 60_000, size: 5 });
  const { session } = await startGame([], new GameServer());
  const network = new SocialNetwork(session, sdk);
  const before = await network.has('USER_FRIENDS');
  grants.push({ permission: 'user_friends' });
  network.forgetAnswers();
  expect([before, await network.has('USER_FRIENDS')]).toEqual([false, true]);
});

test('a gender that the network does not have is refused', () => {
  expect([0, 1, 2].map(toSocialGender)).toEqual(['MALE', 'FEMALE', 'OTHER']);
  expect(() => toSocialGender(3)).toThrow('gender 3');
});
