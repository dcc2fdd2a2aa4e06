import type { Host } from '../../../runtime/host.ts';
import { text } from '../../../runtime/record.ts';
import { config } from '../../../runtime/settings.ts';

const Settings = config({ CLAN_CHALLENGES_DYNAMIC_SKUS_ASSET_ID: text });

/** Of what challenges bring: the operators may have their own icons and texts for it. */
export const rewardLook = (host: Host) => ({ customAssetId: host.get(Settings).CLAN_CHALLENGES_DYNAMIC_SKUS_ASSET_ID, isShort: true });
