/** The clan's rank: a ship that grows from dash to dash, and what it brings. */

import type { SceneNode } from '../../../engine/nodes/node.ts';
import { hasFlag } from '../../../framework/feature.ts';
import { carousel } from '../../../framework/toolkit/carousel.ts';
import { type AssetReference, bindImage } from '../../../framework/views/dynamic-art.ts';
import { showTimeLeft } from '../../../framework/views/kit-views.ts';
import { build, button, counted, holder, label, picture, sceneView, type View } from '../../../framework/views/view.ts';
import { roughTimeWithSeconds } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { range } from '../../../runtime/numbers.ts';
import { stateSwitch } from '../../../runtime/observable.ts';
import { logEvent } from '../../../runtime/server.ts';
import { words } from '../../../runtime/words.ts';
import { FeatureInfo } from '../../shared/feature-info/api.ts';
import type { ClanVisit } from '../clans/api.ts';
import { ClanRank } from './api.ts';
import { buildClanRank, type ClanRankState, hasEnded, noRank } from './model.ts';
import { ClanDashServer } from './server.ts';
import { rankState } from './state.ts';

const art =
  (name: string) =>
  (rankId: number): AssetReference => ({ assetId: 'clan_rank', assetName: `clan_rank_${name}_${rankId}` });
/** The pictures of a rank. */
const ClanRankAssets = {
  smallIcon: art('small_icon'),
  bigIcon: art('big_icon'),
  background: art('background'),
  benefits: art('benefits'),
  name: art('name'),
  banner: art('banner_icon'),
};

async function openRankInfo(host: Host, initialPage: number): Promise<void> {
  logEvent(host, 'CLAN_RANK_INFO_PAGE_CLICKED', { page: String(initialPage) });
  await host.ask(FeatureInfo.open, {
    skinId: 'DefaultV2',
    title: words(host, 'clan_rank_title'),
    dynamicAssetTag: 'clan_rank_info_page',
    assetsFilter: 'info_page',
    initialPage,
  });
}

export const rankBannerParts = { rankBanner: counted(button('rankBannerBtn')), rankBannerIcon: holder('rankBannerIcon') };
/** Beside the bar; without a rank there is none. */
export function rankBanner(host: Host, view: View<typeof rankBannerParts>): void {
  const rank = host.get(rankState);
  const show = () => {
    view.rankBanner.visible = rank.value !== noRank;
    if (rank.value !== noRank) host.start(() => bindImage(host, ClanRankAssets.banner(rank.value.currentRankId), view.rankBannerIcon));
  };
  show();
  host.on(rank.changed, show);
  host.on(ClanRank.stateChanged, show);
  host.on(view.rankBanner.tapped, () => {
    logEvent(host, 'ClanRewardsPageRankBenefitsBannerClickedEvent', {});
    return openRankInfo(host, rank.value.currentRankId);
  });
}

const BackingItem = sceneView('Clans/ClanDash/Ranks/sceneBackingItem.object', {});
const RankItem = sceneView('Clans/ClanDash/Ranks/sceneRankItem.object', {
  backing: holder('backingHolder'),
  background: picture('rankBackground'),
  icon: holder('rankBigIcon'),
  name: holder('rankName'),
  benefits: holder('rankBenefits'),
  lock: holder('rankLock'),
  next: holder('nextRank'),
  nextTime: label('nextRankTxt'),
});
export const rankPageParts = {
  ranks: holder('ranks'),
  toCurrentLeft: counted(button('currentRankLeftBtn')),
  toCurrentRight: counted(button('currentRankRightBtn')),
  leftIcon: holder('currentRankLeftIcon'),
  rightIcon: holder('currentRankRightIcon'),
};

/** One rank of the carousel. */
interface ClanRankItemModel extends ClanRankState {
  readonly rankId: number;
}
/** The rank that the clan gets when the dash is over, if it has earned it. */
const isNextRank = ({ rankId, currentRankId, maxRankId, isCompleted }: ClanRankItemModel): boolean =>
  rankId === currentRankId + 1 && currentRankId !== maxRankId && isCompleted;

function timeToNextRank(host: Host, view: View<typeof RankItem.parts>, item: ClanRankItemModel): void {
  view.next.visible = isNextRank(item) && !hasEnded(item.endTs);
  if (!view.next.visible) return;
  showTimeLeft(host, view.nextTime, item.endTs, roughTimeWithSeconds, () => (view.next.visible = false));
}

export function rankPage(host: Host, view: View<typeof rankPageParts>): void {
  stateSwitch(host, host.get(rankState), async (me, rank) => {
    view.toCurrentLeft.visible = view.toCurrentRight.visible = false;
    if (rank === noRank) return;
    const current = rank.currentRankId;
    const items = range(Math.max(rank.maxRankId, current) + 1).map((rankId): ClanRankItemModel => ({ ...rank, rankId }));
    const shown = await carousel(me, view.ranks, {
      items,
      page: RankItem,
      startFromIndex: current,
      fill: async (row, item, one) => {
        row.lock.visible = item.rankId > current;
        timeToNextRank(one, row, item);
        await build(one, BackingItem, row.backing);
        const { rankId } = item;
        await Promise.all([
          bindImage(one, ClanRankAssets.background(rankId), row.background),
          bindImage(one, ClanRankAssets.bigIcon(rankId), row.icon),
          bindImage(one, ClanRankAssets.name(rankId), row.name),
          bindImage(one, ClanRankAssets.benefits(rankId), row.benefits),
        ]);
      },
    });
    shown.watch(me, (upcoming) => {
      view.toCurrentRight.visible = upcoming < current;
      view.toCurrentLeft.visible = upcoming > current;
    });
    for (const back of [view.toCurrentLeft, view.toCurrentRight]) me.on(back.tapped, () => void (shown.value = current));
    for (const icon of [view.leftIcon, view.rightIcon]) me.start(() => bindImage(me, ClanRankAssets.smallIcon(current), icon));
  });
}

const SmallRankIcon = sceneView('Clans/ClanDash/Ranks/sceneSmallRankIconWrapper.object', { rankIconContainer: holder('rankIconHolder') });
/** On the crest of any clan. */
export async function rankOnCrest(host: Host, into: SceneNode, { clanId }: Pick<ClanVisit, 'clanId'>): Promise<void> {
  if (!hasFlag(host, 'ClanRank')) return;
  const answer = await host.attempt(host.ask(ClanDashServer.rank, { clanId }));
  const rank = answer && buildClanRank(answer);
  if (!rank) return;
  const { rankIconContainer } = await build(host, SmallRankIcon, into);
  await bindImage(host, ClanRankAssets.smallIcon(rank.currentRankId), rankIconContainer);
}
