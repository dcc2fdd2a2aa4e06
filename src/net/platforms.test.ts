import { afterEach, expect, test, vi } from 'vitest';
import { Host } from '../runtime/host.ts';
import { provide, Scope } from '../runtime/inject.ts';
import { IAppSettingsProvider } from '../runtime/settings.ts';
import type { Device } from './device.ts';
import { loginModes } from './login-modes.ts';
import { calculateFootprint, clientTypeOf, identificationOf, osOf, platformAppConfig } from './platforms.ts';

vi.spyOn(console, 'error').mockReturnValue();
afterEach(() => void vi.unstubAllGlobals());

const device = (fields: Partial<Device>) => ({ loginMode: loginModes.NONE, clientType: 0, facts: { udid: 'U' }, ...fields }) as Device;

test.each([
  [{ market: 'googleplay' }, 'GOOGLE_PLAY_GAMES', 476],
  [{ market: 'microsoftstore' }, 'STANDALONE', 146],
  [{ market: 'site', loginMode: loginModes.FACEBOOK }, 'STANDALONE', 26],
  [{ market: 'site', loginMode: loginModes.HUBSIGN }, 'STANDALONE', 5],
  [{ market: 'pwa', clientType: 309 }, 'FACEBOOK', 308],
] as const)('%o has a client type for %s', (fields, platform, type) => {
  expect(clientTypeOf(device(fields), platform)).toBe(type);
});

test.each([
  ['galaxy', 'GOOGLE_PLAY_GAMES', 'for Galaxy by unsupported social platform GOOGLE_PLAY_GAMES.'],
  ['site', 'FACEBOOK', 'for Dotcom Email Web by'],
  ['microsoftstore', 'GUEST', 'for microsoft market and "GUEST" social platform.'],
] as const)('%s refuses %s', (market, platform, message) => {
  expect(() => clientTypeOf(device({ market }), platform)).toThrow(message);
});

test('each system is known by its own ids, and says what it can of itself', () => {
  const ids = { androidId: 'A', serialNumber: 'S', hardwareId: 'H' };
  const all = (['android', 'windows', 'web'] as const).map((platform) => device({ platform, ids }));
  expect(all.map((one) => [Object.values(identificationOf(one)).join(''), calculateFootprint(one)])).toEqual([
    ['SA', 'Udid=U'],
    ['UH', ''],
    ['U', 'Udid=U'],
  ]);
  const page = device({ platform: 'web', facts: { platform: 0, tz: 0, language: 'en' }, footprint: 'F' });
  expect([identificationOf(page)['udid'], calculateFootprint(page)]).toEqual(['F', 'Udid=F']);
  expect(osOf(all[0]!)).toEqual({ osName: 'Android', osVersion: 'Unknown' });
});

test('a value of the start wins over a kept one, even when it is empty', () => {
  vi.stubGlobal('app_vars', { stage: '' });
  const kept = { get: (key: string) => (key === 'custom:lost' ? undefined : 'kept'), set() {} };
  const host = new Host(new Scope('root').add(provide(IAppSettingsProvider, () => kept)));
  expect(['stage', 'other'].map((key) => platformAppConfig(host, key))).toEqual(['', 'kept']);
  expect(() => platformAppConfig(host, 'lost')).toThrow("PlatformAppConfigProvider Platform's lost not found");
});
