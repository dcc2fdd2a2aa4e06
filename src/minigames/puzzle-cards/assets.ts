/** What must have come before a game opens. */

import { fetchAssets } from '../../framework/views/view.ts';
import { dynamicAsset } from '../../runtime/assets/dynamic-assets.ts';
import { type Host, perSession } from '../../runtime/host.ts';
import type { Sku } from '../../store/rewards/api.ts';

/** Pictures that the operators may have changed. */
export const puzzleArt = perSession(() => ({
  extraInfoBubble: undefined as string | undefined,
  rewards: new Map<string, string>(),
}));

const extraInfoBubble = 'ExtraInfoBubble';
async function loadExtraInfoBubble(host: Host): Promise<void> {
  host.get(puzzleArt).extraInfoBubble = (await host.ask(dynamicAsset(extraInfoBubble)))?.media(extraInfoBubble);
}

/** By the ids of reward items. */
async function loadRewardPictures(host: Host): Promise<void> {
  const asset = await host.ask(dynamicAsset('PuzzleRewards'));
  const { rewards } = host.get(puzzleArt);
  for (const name of asset?.namesOf('IMAGE') ?? []) rewards.set(name, asset!.media(name)!);
}

export const getRewardAssetUrl = (host: Host, { skuId }: Sku): string => host.get(puzzleArt).rewards.get(skuId) ?? `Rewards/${skuId}`;

/** False when the game can't be shown. Without the operators' pictures it can: it has its own. */
export async function loadAssets(host: Host): Promise<boolean> {
  for (const tag of ['premade_fly_animation', 'puzzle_game']) if (!(await fetchAssets(host, tag))) return false;
  for (const load of [loadExtraInfoBubble, loadRewardPictures]) await host.attempt(load(host));
  return true;
}
