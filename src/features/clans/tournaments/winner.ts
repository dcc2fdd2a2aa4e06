/** The player's clan has won a prize, and each member takes theirs. */

import { hasFlag } from '../../../framework/feature.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import { button, counted, fetchAssets, holder, label, picture } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { insistOn } from '../../../runtime/insist.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { words } from '../../../runtime/words.ts';
import { collectRewards, showReward, showRewards } from '../../../store/rewards/api.ts';
import { getCurrentClanId } from '../clans/api.ts';
import { buildParticipants } from './model.ts';
import { ClansTournamentsServer, type TournamentInfo } from './server.ts';
import { collectTournamentRewards, winMessages } from './state.ts';

const log = logger('ClansTournamentsWinner', Category.FEATURE);

interface Won {
  readonly isQuizburst: boolean;
  readonly clanId: string;
  readonly tournament: TournamentInfo;
}
const DEFAULT_TOURNAMENTS_WIN_POPUP = 'ClansTournaments/WinnerPopup/sceneClansTournamentsWinnerPopup@.object';
const QUIZBURST_TOURNAMENTS_WIN_POPUP = 'ClansTournaments/WinnerPopupQuizburst/sceneClansTournamentsWinnerPopup@.object';

const WinnerPopup = popup(
  ({ isQuizburst }: Won) => (isQuizburst ? QUIZBURST_TOURNAMENTS_WIN_POPUP : DEFAULT_TOURNAMENTS_WIN_POPUP),
  {
    icon: picture('clanIconHolder', 'fit'),
    text: label('wonTxt'),
    custom: picture('dynamicRewardHolder', 'fit'),
    reward: holder('extraRewardIcon'),
    caption: label('rewardTxt'),
    others: holder('otherRewards'),
    collect: counted(button('collectBtn')),
  },
  async (view, { clanId, tournament }: Won, host) => {
    const own = buildParticipants(tournament.participants, clanId).find(({ isOwn }) => isOwn);
    const { customImageUrl, bundle } = tournament.availableReward!;
    if (own) view.icon.picture = own.smallLogoUrl;
    view.text.text = words(host, own?.rank === 1 ? 'clan_tournament_won_first' : 'clan_tournament_won_text', own?.rank ?? '');
    view.custom.node.visible = customImageUrl !== '';
    if (customImageUrl) view.custom.picture = customImageUrl;
    if (bundle[0]) await showReward(host, { icon: view.reward, caption: view.caption }, bundle[0], { isShort: true });
    await showRewards(host, view.others, bundle.slice(1));
    await host.next(view.collect.tapped);
    const collect = (me: Host) => collectTournamentRewards(me, clanId, tournament).then(() => bundle);
    return (await collectRewards(host, view.reward, collect, {})) ? ('COLLECTED' as const) : ('FAILED' as const);
  },
);

/** Whether the player has got it. */
async function showPrize(host: Host, clanId: string, tournament: TournamentInfo): Promise<boolean> {
  const waiting = host.get(winMessages);
  if (waiting.isCollected(tournament)) return true; // elsewhere, while this one waited for its turn
  const isQuizburst = hasFlag(host, 'clanTournamentsQuizburst');
  const isCollected = (await host.show(WinnerPopup, { isQuizburst, clanId, tournament })) === 'COLLECTED';
  if (isCollected) waiting.collected(tournament);
  return isCollected;
}
async function fetchPopup(host: Host): Promise<boolean> {
  const isQuizburst = hasFlag(host, 'clanTournamentsQuizburst');
  const isThere = await fetchAssets(host, isQuizburst ? 'clans_tournaments_quizburst_winner_popup' : 'clans_tournaments_winner_popup');
  if (!isThere) log.error('Win popup resources did not loaded.');
  return isThere;
}
async function wonBy(host: Host, clanId: string): Promise<readonly TournamentInfo[]> {
  const all = clanId ? await insistOn(host, host.ask(ClansTournamentsServer.info, { clanId })) : [];
  return (all ?? []).filter(({ availableReward }) => availableReward);
}

/** Shows the prizes that wait, one after the other. What is not collected is offered again in the next visit to the lobby. */
export async function tellOfWins(host: Host): Promise<void> {
  const clanId = await getCurrentClanId(host);
  const waiting = host.get(winMessages);
  for (const tournament of await wonBy(host, clanId)) waiting.addMessage(tournament);
  while (waiting.hasMessages) {
    const tournament = waiting.getAndRemoveMessage()!;
    if (!(await fetchPopup(host))) return waiting.forget(tournament);
    await host.run(async (me) => {
      let isCollected = false;
      me.own(() => isCollected || waiting.forget(tournament)); // also when the player leaves the lobby meanwhile
      isCollected = (await interrupt(me, { rank: 'reward' }, (one) => showPrize(one, clanId, tournament))) === true;
    });
  }
}

/** The same above what is open now. */
export async function handOutPrizes(host: Host): Promise<void> {
  const clanId = await getCurrentClanId(host);
  for (const tournament of await wonBy(host, clanId)) if (await fetchPopup(host)) await showPrize(host, clanId, tournament);
}
