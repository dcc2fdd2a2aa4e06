import type { StartStep } from '../framework/start-up.ts';
import { IDevice } from '../net/device.ts';
import { Category, logger } from '../runtime/log.ts';
import { oneOf } from '../runtime/record.ts';
import { savedOnDevice } from '../runtime/settings.ts';
import { checkAndroidTier, checkIphoneTier } from './tier-requirements.ts';

const log = logger('DeviceTier', Category.APPLICATION);

/** The best first. A phone that reaches none of them is `Low`. */
const tiers = [
  {
    name: 'High',
    android: { minCpuCores: 8, minRamMB: 5500, minApiLevel: 30, minScreenDensity: 2 },
    iphone: { minIphoneIdentifierMajor: 13, minRamMB: 3500, minOsVersion: 15 },
  },
  {
    name: 'Medium',
    android: { minCpuCores: 4, minRamMB: 2800, minApiLevel: 27, minScreenDensity: 1.5 },
    iphone: { minIphoneIdentifierMajor: 10, minRamMB: 1900, minOsVersion: 13 },
  },
] as const;

export const DeviceNotes = savedOnDevice({ DeviceTier: oneOf('High', 'Medium', 'Low') });

interface Hardware {
  readonly platform: string | undefined;
  /** As the maker calls it: "iPhone14,2". */
  readonly model: string;
  readonly os: string;
  readonly ramMB: number;
  readonly cpuCores: number;
  readonly screenDensity: number;
}

const numberIn = (text: string) => Number(/\d+/.exec(text)?.[0] ?? 0);

/** Computers are `High`. */
export function tierOf({ platform, model, os, ...facts }: Hardware): 'High' | 'Medium' | 'Low' {
  const osVersion = numberIn(os);
  const reaches = ({ name, android, iphone }: (typeof tiers)[number]) =>
    platform === 'android'
      ? checkAndroidTier({ ...facts, apiLevel: osVersion + 19 }, android, name) // the least level that a version since 8.1 has
      : platform !== 'ios' || checkIphoneTier({ ...facts, identifierMajor: numberIn(model), osVersion }, iphone, name);
  return tiers.find(reaches)?.name ?? 'Low';
}

/** Pixels for one point of the screen, by Android's words for it. */
const densities: Readonly<Record<string, number>> = { mdpi: 1, hdpi: 1.5, xhdpi: 2, xxhdpi: 3, xxxhdpi: 4 };

export const deviceTier: StartStep = {
  critical: false,
  lobbyWaits: false,
  run(session) {
    const { platform, facts } = session.get(IDevice);
    const { densityBucket = '' } = (globalThis.app_vars?.deviceInfo ?? {}) as { readonly densityBucket?: string };
    const tier = tierOf({
      platform,
      model: String(facts['device'] ?? ''),
      os: String(facts['os'] ?? ''),
      ramMB: globalThis.app_vars?.ram_size ?? 0,
      // A phone's scripts see neither: a number that nobody tells keeps no phone down.
      cpuCores: globalThis.navigator?.hardwareConcurrency ?? Infinity,
      screenDensity: densities[densityBucket] ?? globalThis.devicePixelRatio ?? 1,
    });
    session.get(DeviceNotes).DeviceTier = tier;
    log.info(`DEV_TIER: Device tier "${tier}" resolved and stored to localStorage`);
  },
};
