import { beforeEach, expect, test, vi } from 'vitest';
import type { Market } from '../../native/editions.ts';
import { StorageStub } from '../../runtime/base/storage-stub.ts';
import { readText } from './settings-files.ts';

const guid = '1b4e28ba-2fa1-41d2-883f-0016d3cca427';

beforeEach(() => {
  vi.resetModules();
  vi.stubGlobal('localStorage', new StorageStub());
  return () => vi.unstubAllGlobals();
});

test.each<{ readonly market?: Market; readonly key: string; readonly value?: string }>([
  { key: 'guid' },
  { key: 'dod_Settings:Guid', value: `y36:${guid}` },
  { key: 'dod_nullSettings:Guid' },
  { key: 'dod_nullSettings:Guid', value: JSON.stringify(guid) },
  { key: 'dod_nullSettings:Guid', value: `y44:${guid.replaceAll('-', '%2D')}` },
  { key: 'footprint' },
  { key: 'secure:Guid', market: 'appstore' },
  { key: 'secure:', market: 'appstore' },
])('a player who has only $key left is still the same', async ({ market = 'googleplay', key, value = guid }) => {
  vi.stubGlobal('app_vars', { earlyPreloaderEnv: JSON.stringify({ market }) });
  const secureStorage = {
    get: async (key: string) => localStorage.getItem(`secure:${key}`),
    set: async (key: string, value: string) => localStorage.setItem(`secure:${key}`, value),
  };
  vi.stubGlobal('plugins', { secureStorage });
  localStorage.setItem(key, value);
  const { findGuid } = await import('./identity.ts');
  expect([await findGuid(), localStorage.getItem('guid'), readText(localStorage.getItem('dod_Settings:Guid'))]).toEqual([guid, guid, guid]);
});

test('an id that the secure storage could not read is not written over', async () => {
  vi.stubGlobal('app_vars', { earlyPreloaderEnv: JSON.stringify({ market: 'appstore' }) });
  vi.spyOn(console, 'error').mockReturnValue();
  const secureStorage = { get: () => Promise.reject(new Error('The device is locked.')), set: vi.fn<() => void>() };
  vi.stubGlobal('plugins', { secureStorage });
  await (await import('./identity.ts')).findGuid();
  expect(secureStorage.set).not.toHaveBeenCalled();
});

test.each([
  { serial: 'HB20260101', androidId: '', udid: '1HB7052511D', why: 'its serial number' },
  { serial: '0123456789ABCDEF', androidId: '00000000-0', udid: '2A3F07C5E-9', why: 'its Android id, where all have that number' },
  { serial: '123456789', androidId: '9774d56d682e549c', udid: '332', why: 'its own id' },
])('Android knows a device by $why', async ({ udid, why, ...ids }) => {
  vi.stubGlobal('app_vars', {});
  localStorage.setItem('guid', '1a');
  Object.assign((await import('./device.ts')).deviceInfo, ids);
  await (await import('./identity.ts')).prepareIds();
  expect(app_vars.udid).toBe(udid);
});

test.each([
  { stored: 'i12', text: '12' },
  { stored: 'y5:a:b c', text: 'a:b c' },
  { stored: '"https://x/splash.webp"', text: 'https://x/splash.webp' },
  { stored: 'images/splash.webp', text: 'images/splash.webp' },
  { stored: 'true', text: 'true' },
  { stored: null, text: '' },
])('$stored is read as "$text"', ({ stored, text }) => expect(readText(stored)).toBe(text));
