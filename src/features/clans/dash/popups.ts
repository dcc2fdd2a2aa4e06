/** What the clan dash tells and hands out beside its page. */

import { popup } from '../../../framework/popups/popup.ts';
import { closes, counted, label, picture, states } from '../../../framework/views/view.ts';
import { optionalAsset } from '../../../runtime/assets/dynamic-assets.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';
import type { Sku } from '../../../store/rewards/api.ts';
import { showWinningPopup } from '../../../store/winning/api.ts';
import { Clans, ClanUserListModel } from '../clans/api.ts';
import { log } from './state.ts';

const textsAssetId = 'clan_dash_texts';
const keyPrefix = 'clan_dash_popup_';

/** Operators write a break as "\\n". */
export const escapeDoubleBackslash = (text: string): string => text.replaceAll('\\\\', '\\').replaceAll('\\n', '\n');

/** The operators' text, or the game's own by the same key. */
async function textOf(host: Host, key: string): Promise<string> {
  const asset = await optionalAsset(host, textsAssetId);
  return escapeDoubleBackslash(words(host, asset?.text(key) ?? key));
}

/** Each has a title, a description and the words on its button. */
const infoPopups = ['ELIGIBLE', 'SEASON_END', 'PREMIUM_UNLOCKED', 'ALMOST_THERE', 'RANK_UP', 'RANK_DOWN'] as const;
type InfoPopupType = (typeof infoPopups)[number];

/** The crest of the player's clan, or nothing. */
async function clanLogo(host: Host): Promise<string> {
  const clan = await host.ask(Clans.getClanInfo).catch((error: unknown) => {
    if (host.ended) throw error;
    return void log.error('Error while getting Clan info', error);
  });
  if (clan && clan !== ClanUserListModel.WITH_ERROR && clan !== ClanUserListModel.CLAN_NOT_FOUND) return clan.clanLogo.bigLogoUrl;
  log.error('Clan info is empty or clan not found');
  return '';
}

const InfoPopup = popup(
  'Clans/ClanDash/InfoPopup/sceneInfoPopup@.object',
  {
    logo: picture('clanLogo', 'fit'),
    hero: states('infoHero', ...infoPopups),
    title: label('titleTxt'),
    description: label('descriptionTxt'),
    okText: label('okBtnTxt'),
    ok: counted(closes('okBtn', 'OK')),
    close: counted(closes('closeBtn', 'CLOSE')),
  },
  (view, popUpType: InfoPopupType, host) => {
    view.hero.state = popUpType;
    host.start(async (me) => void (view.logo.picture = await clanLogo(me)));
    const parts = { _title: view.title, _description: view.description, _button: view.okText };
    for (const [ending, node] of Object.entries(parts))
      host.start(async (me) => void (node.text = await textOf(me, `${keyPrefix}${popUpType}${ending}`)));
  },
  { assets: 'Clans/ClanDash' },
);
InfoPopup.example = 'ELIGIBLE';

/** Answers whether the player has tapped its button. */
export const showInfoPopup = async (host: Host, type: InfoPopupType): Promise<boolean> => (await host.show(InfoPopup, type)) === 'OK';

const winPopups = ['MISSION', 'BONUS_MISSION', 'BAR', 'RANK'] as const;
export interface WinPopup {
  readonly popupType: (typeof winPopups)[number];
  readonly rewardIds: readonly string[];
  readonly rewards: readonly Sku[];
}
const autoCollectMs = 10_000;

/** Answers whether the rewards are the player's now. They collect themselves if nobody taps. */
export async function showWinPopup(host: Host, { popupType, rewardIds, rewards }: WinPopup): Promise<boolean> {
  log.info(`ClanDashWinPopupPresenter, showing${popupType} with rewards${rewardIds.join(',')}`);
  const [title, subTitle] = await Promise.all(
    ['_title', '_description'].map((ending) => textOf(host, `${keyPrefix}${popupType}${ending}`)),
  );
  try {
    return await showWinningPopup(host, {
      title: title!,
      subTitle: subTitle!,
      collectBtn: { content: words(host, 'clan_dash_collect'), autoCollect: { duration: autoCollectMs } },
      skuLayout: rewards,
      skuShortDescription: true,
      premium: false,
      arenaRewardCollect: { rewardIds },
    });
  } catch (error) {
    if (host.ended) throw error;
    log.warn('Error during ClanDashWinPopupPresenter: ', error);
    return false;
  }
}
