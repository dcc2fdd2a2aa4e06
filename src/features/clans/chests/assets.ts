/** How the operators have dressed a chest. */

import { optionalAsset } from '../../../runtime/assets/dynamic-assets.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { words } from '../../../runtime/words.ts';
import { type OpeningChest, openingNames } from './theme.ts';

const log = logger('ClanChests', Category.FEATURE);

/** A chest of a clan that has not earned enough yet is shown with a lock. */
export async function loadClanChestImage(host: Host, assetId: string, isClanEligible: boolean): Promise<string | undefined> {
  const image = (await optionalAsset(host, assetId))?.media(isClanEligible ? 'chest_eligible' : 'chest_not_eligible');
  if (!image) log.error(`isCancellationRequested: ${host.ended}. Chest image is null: ${!image}`);
  return image;
}

export const chestName = async (host: Host, assetId: string): Promise<string> =>
  words(host, (await optionalAsset(host, assetId))?.text('chest_name') ?? 'clan_chests_name');

/** The one that opens in its place: it looks like the picture of the chest. */
export async function openingChest(host: Host, assetId: string): Promise<OpeningChest> {
  const image = (await optionalAsset(host, assetId))?.media('chest_eligible');
  return openingNames.find((name) => image === `Clans/Chests/${name}`) ?? openingNames[0]!;
}

/** What the tip of the clan's card shows. */
export async function cardTipImage(host: Host, generalAssetId: string): Promise<string | undefined> {
  const image = (await optionalAsset(host, generalAssetId))?.media('upper_clan_lobby_tooltip');
  if (!image) log.error('Chests Lobby tooltip can not be shown, because assets is not loaded');
  return image;
}
