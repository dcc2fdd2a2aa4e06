/*
 * Checks the way from raw facts about a device to its tier. First come plain numbers through
 * `tierOf`, then the start step that gathers such numbers from page globals and saves the answer,
 * then the bare requirement checks at the edges of their limits.
 */
import { expect, test, vi } from 'vitest';
import { type Device, IDevice } from '../net/device.ts';
import { Host } from '../runtime/host.ts';
import { provide, Scope } from '../runtime/inject.ts';
import { IAppSettingsProvider, settingsInMemory } from '../runtime/settings.ts';
import { deviceTier, tierOf } from './device-tier.ts';
import { androidTierReason, checkAndroidTier, iphoneTierReason } from './tier-requirements.ts';

// Cores and density suffice for both tiers, so memory and version decide. Android 7.1 counts as 7,
// and 7 + 19 = 26 is below the 27 that `Medium` asks for.
test.each([
  { platform: 'android', model: '', os: '13', ramMB: 8000, tier: 'High' },
  { platform: 'android', model: '', os: '13', ramMB: 3000, tier: 'Medium' },
  { platform: 'android', model: '', os: '7.1', ramMB: 8000, tier: 'Low' },
  { platform: 'ios', model: 'iPhone11,8', os: '17.2', ramMB: 4000, tier: 'Medium' },
  { platform: 'web', model: '', os: '', ramMB: 0, tier: 'High' },
])('$platform $model $os with $ramMB MB is $tier', ({ tier, ...device }) => {
  expect(tierOf({ ...device, cpuCores: 8, screenDensity: 2.5 })).toBe(tier);
});

test("a phone's scripts see neither its screen nor its processor, and it counts by what its host has told", () => {
  vi.stubGlobal('navigator', {});
  // A ratio of 1 would miss both tiers. The bucket `xxhdpi` goes first and counts as 3.
  vi.stubGlobal('devicePixelRatio', 1);
  vi.stubGlobal('app_vars', { ram_size: 12_000, deviceInfo: { densityBucket: 'xxhdpi' } });
  const settings = new Map<string, string | undefined>();
  const device = { platform: 'android', facts: { os: '15' } } as unknown as Device;
  const session = new Host(
    new Scope('root').add(
      provide(IDevice, () => device),
      provide(IAppSettingsProvider, () => settingsInMemory(settings)),
    ),
  );
  // The step reads the globals before it returns, so they can be put back without waiting.
  void deviceTier.run(session);
  vi.unstubAllGlobals();
  expect(settings.get('DeviceTier')).toBe('"High"');
});

test('a device without a memory figure passes unless the check is strict, and memory is the first reason', () => {
  const tier = { minCpuCores: 4, minRamMB: 2000, minApiLevel: 26, minScreenDensity: 2 };
  const device = { cpuCores: 4, ramMB: 0, apiLevel: 26, screenDensity: 2 };
  // The other figures equal their limits, so the unknown memory alone makes the difference.
  expect([checkAndroidTier(device, tier, 'High'), checkAndroidTier(device, tier, 'High', true)]).toEqual([true, false]);
  expect(androidTierReason({ ...device, cpuCores: 2 }, tier)).toEqual({
    reason: 'LOW_TOTAL_RAM_MEMORY',
    nextTierRequired: 2000,
    actual: 0,
  });
  const iphone = { minIphoneIdentifierMajor: 11, minRamMB: 2000, minOsVersion: 15 };
  expect(iphoneTierReason({ identifierMajor: 11, ramMB: 2000, osVersion: 15 }, iphone).reason).toBe('NONE');
});
