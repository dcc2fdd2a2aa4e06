/** What the operators may draw and write for the club; the game's own comes in its place. */

import { optionalAsset } from '../../../runtime/assets/dynamic-assets.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';

const tabAssets = 'club_v2_tab';
const touchPointAssets = 'club_v2_touch_point';

export async function assetTexts<const N extends string>(
  host: Host,
  assetId: string,
  usual: Readonly<Record<N, string>>,
): Promise<Record<N, string>> {
  const asset = await optionalAsset(host, assetId);
  const names = Object.keys(usual) as N[];
  const textOf = (name: N) => asset?.text(name) ?? usual[name];
  return Object.fromEntries(names.map((name) => [name, textOf(name) && words(host, textOf(name))])) as Record<N, string>;
}

const tabPicture = async (host: Host, name: string) => (await optionalAsset(host, tabAssets))?.media(name) ?? `ClubV2/Tab/${name}`;

/** The class of the bonus that ends later is named first, and classes are counted from 0. */
export const cashbackIconName = (level: number, secondLevel?: number): string =>
  secondLevel ? `double_cashback_level_${secondLevel - 1}_and_level_${level - 1}` : `single_cashback_level_${level - 1}`;
export const getTabCashbackIcon = (host: Host, level: number, secondLevel?: number): Promise<string> =>
  tabPicture(host, cashbackIconName(level, secondLevel));
export const getTabFinalPrizeIcon = (host: Host): Promise<string> => tabPicture(host, 'final_reward');

export const getSideBannerDescription = async (host: Host): Promise<string> =>
  (await assetTexts(host, tabAssets, { side_banner_time_is_up: 'club_time_is_up' })).side_banner_time_is_up;

export const getTouchPointsPanelAssets = (host: Host) =>
  assetTexts(host, touchPointAssets, {
    outOfClubLabel: 'club_touch_outside',
    inClubLabel: 'club_touch_inside',
    inClubFinalClassLabel: 'club_touch_supreme',
    finalPrizeIcon: '',
  });
