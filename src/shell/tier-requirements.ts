import { Category, logger } from '../runtime/log.ts';

const log = logger('DeviceTier', Category.APPLICATION);

export type DeviceTierDefinitionReason =
  | 'NONE'
  | 'LOW_TOTAL_RAM_MEMORY'
  | 'LOW_CPU_CORES_AMOUNT'
  | 'LOW_API_LEVEL'
  | 'SCREEN_DENSITY'
  | 'IPHONE_MAJOR_IDENTIFIER'
  | 'LOW_OS_VERSION';

/** Why a device falls below a tier. */
export interface TierVerdict {
  readonly reason: DeviceTierDefinitionReason;
  readonly nextTierRequired: number;
  readonly actual: number;
}

type Numbers<K extends string> = Readonly<Record<K, number>>;
export type AndroidFacts = Numbers<'cpuCores' | 'ramMB' | 'apiLevel' | 'screenDensity'>;
export type AndroidTier = Numbers<'minCpuCores' | 'minRamMB' | 'minApiLevel' | 'minScreenDensity'>;
export type IphoneFacts = Numbers<'identifierMajor' | 'ramMB' | 'osVersion'>;
export type IphoneTier = Numbers<'minIphoneIdentifierMajor' | 'minRamMB' | 'minOsVersion'>;

const listed = (values: object, between: string) =>
  Object.entries(values)
    .map((pair) => pair.join(between))
    .join(', ');

function check(tierName: string, required: object, results: Record<string, boolean>, notes: object = {}): boolean {
  log.info(`DEV_TIER: Checking ${tierName} tier - required: ${listed(required, '=')}`);
  log.info(`DEV_TIER: ${tierName} tier check results - ${listed({ ...results, ...notes }, ': ')}`);
  return Object.values(results).every(Boolean);
}

/** A device that tells no memory passes that test, unless it is `strict`. */
export function checkAndroidTier(device: AndroidFacts, tier: AndroidTier, tierName: string, strict = false): boolean {
  const { minCpuCores, minRamMB, minApiLevel, minScreenDensity } = tier;
  const meetsRam = device.ramMB === 0 ? !strict : device.ramMB >= minRamMB;
  const results = {
    meetsCpu: device.cpuCores >= minCpuCores,
    meetsRam,
    meetsApiLevel: device.apiLevel >= minApiLevel,
    meetsScreenDensity: device.screenDensity >= minScreenDensity,
  };
  const notes = device.ramMB === 0 ? { meetsRam: `${meetsRam} (skipped, invalid RAM)` } : {};
  return check(tierName, { minCpuCores, minRamMB, minApiLevel, minScreenDensity }, results, notes);
}

export function checkIphoneTier(
  device: IphoneFacts,
  { minIphoneIdentifierMajor, minRamMB, minOsVersion }: IphoneTier,
  tierName: string,
): boolean {
  const results = {
    meetsIdentifier: device.identifierMajor >= minIphoneIdentifierMajor,
    meetsRam: device.ramMB >= minRamMB,
    meetsOsVersion: device.osVersion >= minOsVersion,
  };
  return check(tierName, { minIphoneIdentifierMajor, minRamMB, minOsVersion }, results);
}

function firstMissed(...tests: readonly (readonly [DeviceTierDefinitionReason, actual: number, least: number])[]): TierVerdict {
  const [reason, actual, nextTierRequired] = tests.find(([, actual, least]) => actual < least) ?? ['NONE', 0, 0];
  return { reason, nextTierRequired, actual };
}

export const androidTierReason = (device: AndroidFacts, tier: AndroidTier): TierVerdict =>
  firstMissed(
    ['LOW_TOTAL_RAM_MEMORY', device.ramMB, tier.minRamMB],
    ['LOW_CPU_CORES_AMOUNT', device.cpuCores, tier.minCpuCores],
    ['LOW_API_LEVEL', device.apiLevel, tier.minApiLevel],
    ['SCREEN_DENSITY', device.screenDensity, tier.minScreenDensity],
  );

export const iphoneTierReason = (device: IphoneFacts, tier: IphoneTier): TierVerdict =>
  firstMissed(
    ['LOW_TOTAL_RAM_MEMORY', device.ramMB, tier.minRamMB],
    ['IPHONE_MAJOR_IDENTIFIER', device.identifierMajor, tier.minIphoneIdentifierMajor],
    ['LOW_OS_VERSION', device.osVersion, tier.minOsVersion],
  );
