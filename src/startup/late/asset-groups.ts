import type { Edition, Market } from '../../native/editions.ts';

/** What decides how fine the pictures are that a device gets. */
export interface Strength {
  readonly market: Market;
  readonly platform: Edition['platform'];
  /** Megabytes; 0 when the device doesn't tell. */
  readonly memory: number;
  /** Megabytes: with no more than this a phone counts as weak. */
  readonly threshold: number;
  /** How fine the screen is, in Android's words. */
  readonly densityBucket: string;
  /** The heights of the sets that came with the app. */
  readonly embedded: readonly number[];
  /** The build has settled it, or on a desktop its player. */
  readonly chosen: number | undefined;
}

/** Sets of pictures, by the height of the screens that they are made for. */
export function assetGroupsFor(device: Strength) {
  const isWeak = isLowPerformance(device);
  const embedded = device.chosen || detectAssetsGroup(device);
  return { is_low_performance: isWeak, embedded_assets_group: embedded, client_assets_group: isWeak ? 480 : embedded };
}

/** This store gives each device the set that suits it, and so has judged it already. */
const isJudged = ({ market, embedded }: Strength) => market === 'googleplay' && embedded.length > 0;

function isLowPerformance(device: Strength): boolean {
  const { platform, embedded, memory, threshold } = device;
  if (platform === 'windows') return false;
  return isJudged(device) ? embedded.includes(480) : memory > 0 && memory <= threshold;
}

function detectAssetsGroup(device: Strength): number {
  const { platform, embedded, densityBucket } = device;
  if (isJudged(device)) return Math.max(...embedded);
  if (platform === 'windows') return ['mdpi', 'hdpi', 'xhdpi'].includes(densityBucket) ? 480 : 640;
  return ['xxhdpi', 'xxxhdpi'].includes(densityBucket) ? 640 : 480;
}
