import type { Host } from '../../../../runtime/host.ts';
import { int, or, text } from '../../../../runtime/record.ts';
import { config } from '../../../../runtime/settings.ts';

const Settings = config({ WOS_2_ASSETS_LOADING_TIMEOUT_SEC: or(int, 60), WOS_2_ASSET_ID_PREFIX: text });

/** Seconds that the player waits for the wheel's pictures. */
export const assetsLoadingTimeout = (host: Host): number => host.get(Settings).WOS_2_ASSETS_LOADING_TIMEOUT_SEC;

/** Of the pictures that the operators change with each season. Nothing where they have none. */
export function getAssetId(host: Host, suffix: string): string | undefined {
  const prefix = host.get(Settings).WOS_2_ASSET_ID_PREFIX;
  return prefix ? prefix + suffix : undefined;
}
