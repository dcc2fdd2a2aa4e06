import type { SceneNode } from '../../../../engine/nodes/node.ts';
import type { TextNode } from '../../../../engine/text/text-node.ts';
import { showTip, tooltipItems, tooltipText } from '../../../../framework/toolkit/tooltip.ts';
import { bindImage } from '../../../../framework/views/dynamic-art.ts';
import { chooseTab } from '../../../../framework/views/kit-views.ts';
import { rows } from '../../../../framework/views/rows.ts';
import {
  button,
  counted,
  holder,
  label,
  list,
  progress,
  sceneView,
  states,
  type View,
  type ViewOf,
} from '../../../../framework/views/view.ts';
import { countdown, roughTime } from '../../../../runtime/clock.ts';
import { type Host, perSession } from '../../../../runtime/host.ts';
import { clamp } from '../../../../runtime/numbers.ts';
import { move, par, play, wait } from '../../../../runtime/steps.ts';
import { short, words } from '../../../../runtime/words.ts';
import { type DashPointsReward, isCollectAvailable, isCompleted, isExpired } from '../../../../store/dash-points/api.ts';
import { collectRewards, faceOf, hasAmount, rewardCaption, showReward, type Sku, SkuId } from '../../../../store/rewards/api.ts';
import { DashesBar } from '../api.ts';
import { barWidths } from '../look.ts';
import { dashMarket, openMarket } from '../market/market.ts';
import { dashesPass } from '../server.ts';
import { activeRewardsType, loadSpecialMilestones, marketItem, type ScrollItem, scrollItems } from './items.ts';

const ANIMATION_STEP_DURATION_MS = 70;

const wayParts = {
  before: progress('before'),
  beforeRail: holder('beforeRail'),
  after: progress('after'),
  afterRail: holder('afterRail'),
  stop: states('rewardMilestone', 'RewardMilestoneNotReached', 'RewardMilestoneReached'),
  points: label('milestoneTxt'),
};
const premiumParts = {
  ...wayParts,
  premium: button('premiumBtn'),
  premiumGround: states(
    'premiumBackgroundStates',
    'StaticPremiumRewardBackground',
    'BeforeCollectingPremiumRewardBackground',
    'AfterCollectingPremiumRewardBackground',
    'AfterPurchasePremiumRewardBackground',
  ),
  premiumIcon: states('premiumIcon', 'StaticPremiumIcon', 'AfterCollectingPremiumIcon', 'AfterPurchasePremiumIcon'),
  premiumReward: states('premiumReward', 'IdlePremiumReward', 'BeforeCollectingPremiumAnimation'),
  premiumCollect: states(
    'collectButtonOnPremiumReward',
    'EmptyCollectBtnOnPremiumReward',
    'ShowCollectBtnOnPremiumReward',
    'afterPurchaseCollectBtnOnPremiumReward',
  ),
  premiumTick: states('v_indicationOnPremiumReward', 'VIndicationEmpty', 'VIndicationStatic'),
  lock: states('lockStatus', 'StaticLockStatus', 'CollectLockStatus', 'AfterPurchaseLockStatus'),
  collectPremium: counted(button('collectPremiumBtn')),
  premiumPicture: holder('premiumRewardIcon'),
  premiumText: label('premiumRewardTxt'),
};
const freeParts = {
  free: button('freemiumBtn'),
  freeGround: states(
    'freemiumBackgroundStates',
    'StaticFreemiumRewardBackground',
    'BeforeCollectingFreemiumRewardBackground',
    'AfterCollectingFreemiumRewardBackground',
  ),
  freeIcon: states('freemiumIcon', 'StaticFreemiumIcon', 'AfterCollectingFreemiumIcon'),
  freeReward: states('freemiumReward', 'StaticFreemiumReward', 'BeforeCollectingFreemiumAnimation'),
  freeCollect: states('collectButtonOnFreemiumReward', 'EmptyCollectBtnOnFreemiumReward', 'ShowCollectBtnOnFreemiumReward'),
  freeTick: states('v_indicationOnFreemiumReward', 'VIndicationEmpty', 'VIndicationStatic'),
  collectFree: counted(button('collectFreemiumBtn')),
  freePicture: holder('freemiumRewardIcon'),
  freeText: label('freemiumRewardTxt'),
  special: holder('special'),
};
const Start = sceneView('DashesFacelift/Arena/sceneDashBarStart.object', wayParts);
const Milestone = sceneView('DashesFacelift/Arena/sceneDashBarRewards.object', { ...premiumParts, ...freeParts });
const Limited = sceneView('DashesFacelift/Arena/sceneDashBarRewardsLimited.object', { ...premiumParts, time: label('limitTxt') });
const MarketItem = sceneView('DashesFacelift/DashMarket/sceneDashMarketItem.object', {
  ...wayParts,
  open: counted(button('marketBtn')),
  tokens: holder('tokens'),
  tokensText: label('tokensTxt'),
  lock: holder('marketLock'),
});
const scenes = { market: MarketItem, zero: Start, milestone: Milestone, timeLimited: Limited } as const;

type MilestoneView = ViewOf<typeof Milestone>;
type PremiumView = View<typeof premiumParts>;
type Column = ViewOf<typeof Start>;
const hasPremium = (view: Column): view is PremiumView => 'premium' in view;
const hasFree = (view: Column): view is MilestoneView => 'free' in view;
const isMarket = (view: Column): view is ViewOf<typeof MarketItem> => 'tokens' in view;
const hasTime = (view: Column): view is ViewOf<typeof Limited> => 'time' in view;

function showFree(view: MilestoneView, reward: DashPointsReward | undefined): void {
  view.free.visible = reward !== undefined && reward.state !== 'UNKNOWN';
  if (reward?.state === 'NOT_REACHED') {
    view.freeGround.state = 'StaticFreemiumRewardBackground';
    view.freeIcon.state = 'StaticFreemiumIcon';
    view.freeReward.state = 'StaticFreemiumReward';
    view.freeCollect.state = 'EmptyCollectBtnOnFreemiumReward';
    view.freeTick.state = 'VIndicationEmpty';
  } else if (reward?.state === 'COLLECT_AVAILABLE') {
    view.freeGround.state = 'BeforeCollectingFreemiumRewardBackground';
    view.freeIcon.state = 'StaticFreemiumIcon';
    view.freeReward.state = 'BeforeCollectingFreemiumAnimation';
    view.freeCollect.state = 'ShowCollectBtnOnFreemiumReward';
    view.freeTick.state = 'VIndicationEmpty';
  } else if (reward?.state === 'COLLECTED') {
    view.freeGround.state = 'AfterCollectingFreemiumRewardBackground';
    view.freeIcon.state = 'AfterCollectingFreemiumIcon';
    view.freeReward.state = 'StaticFreemiumReward';
    view.freeCollect.state = 'EmptyCollectBtnOnFreemiumReward';
    view.freeTick.state = 'VIndicationStatic';
  }
}

function showPremium(view: PremiumView, reward: DashPointsReward | undefined): void {
  view.premium.visible = reward !== undefined && reward.state !== 'UNKNOWN';
  if (!reward) return;
  const isLocked = reward.state === 'LOCKED';
  view.premiumTick.state = 'VIndicationEmpty';
  view.premiumReward.state = 'IdlePremiumReward';
  view.premiumCollect.state = 'EmptyCollectBtnOnPremiumReward';
  view.lock.state = isLocked ? 'StaticLockStatus' : 'CollectLockStatus';
  if (reward.state === 'COLLECTED') {
    view.premiumGround.state = 'AfterCollectingPremiumRewardBackground';
    view.premiumIcon.state = 'AfterCollectingPremiumIcon';
    view.premiumTick.state = 'VIndicationStatic';
    return;
  }
  view.premiumIcon.state = 'StaticPremiumIcon';
  view.premiumGround.state = 'StaticPremiumRewardBackground';
  if (!isCollectAvailable(reward)) return;
  view.premiumGround.state = 'BeforeCollectingPremiumRewardBackground';
  view.premiumReward.state = 'BeforeCollectingPremiumAnimation';
  view.premiumCollect.state = 'ShowCollectBtnOnPremiumReward';
}

/** The better track has just been bought: its locks spring open. */
export async function playUnlockAnimation(host: Host, view: PremiumView, reward: DashPointsReward | undefined): Promise<void> {
  if (hasFree(view)) view.premiumGround.state = 'AfterPurchasePremiumRewardBackground';
  view.lock.state = 'AfterPurchaseLockStatus';
  view.premiumIcon.state = 'AfterPurchasePremiumIcon';
  if (!reward || !isCollectAvailable(reward)) return void (view.premiumCollect.state = 'EmptyCollectBtnOnPremiumReward');
  await host.animate(play(view.premiumCollect, 'afterPurchaseCollectBtnOnPremiumReward'));
  showPremium(view, reward);
}

/** The points at which the player has last seen the bar: it runs on from there. */
const lastVisit = perSession(() => ({ oldPoints: -1 }));

export const barParts = {
  dashBar: list('dashBar'),
  trackChoice: holder('trackChoice'),
  getMax: counted(button('getMaxBtn')),
  maxIsYours: holder('maxIsYours'),
};

/** So that rows say what they hold, without the signs around it. */
const sign = /^[x×]\s*|\s*[x×]$/i;
export function amountText(host: Host, sku: Sku | undefined): string {
  if (!sku) return '';
  const caption = rewardCaption(host, sku, undefined, true);
  if (sku.skuId === SkuId.BLAST_PICKS_WITH_GAME_ACTIVATION) return String(parseInt(caption, 10) || '');
  if (sku.skuId === SkuId.PIPVAULT) return `${caption.replace(sign, '')}HR`;
  if (sku.skuId === SkuId.COINS) return caption;
  return hasAmount(sku) ? caption.replace(sign, '') : '';
}

/** Below its button a prize shows what the operators have drawn for it, or else its first item. */
async function showPrize(
  host: Host,
  into: { icon: SceneNode; caption: TextNode },
  { bundleId, isPromo }: DashPointsReward,
  assetId: string,
): Promise<void> {
  const [sku] = await dashesPass.rewardsIn(host, bundleId);
  into.caption.text = amountText(host, sku);
  if (isPromo && (await bindImage(host, { assetId, assetName: DYNAMIC_MILESTONE_ICON_ASSET_KEY }, into.icon))) return;
  if (sku) await showReward(host, { icon: into.icon }, sku);
}
const DYNAMIC_MILESTONE_ICON_ASSET_KEY = 'milestone_icon';

/** The prizes of the pass, column by column, from where the player has last seen them. */
export async function showBar(host: Host, view: View<typeof barParts>): Promise<void> {
  const [pass, type, visit, market] = [host.get(dashesPass), host.get(activeRewardsType), host.get(lastVisit), host.get(dashMarket)];
  const first = pass.value;
  if (!first) return;
  const [special] = await Promise.all([loadSpecialMilestones(host, first.assetId), host.attempt(host.ask(dashMarket))]);
  host.own(() => void (visit.oldPoints = pass.value?.currentPoints ?? visit.oldPoints));

  let items: readonly ScrollItem[] = [];
  let points = visit.oldPoints < 0 ? first.currentPoints : Math.min(visit.oldPoints, first.currentPoints);
  /** Columns that come in, and those whose lock springs open. */
  let isOpening = points === first.currentPoints;
  let hasBought = false;

  const collecting = new Set<string>();
  const collect = async ({ id }: ScrollItem, { bundleId }: DashPointsReward) => {
    if (collecting.has(bundleId)) return;
    collecting.add(bundleId);
    try {
      await collectRewards(host, view.dashBar, () => host.ask(dashesPass.collect, { points: id, bundleId }));
    } finally {
      collecting.delete(bundleId);
    }
  };
  /** Tells what a prize holds; one of a track that is not the player's leads to it. */
  const ask = async (node: SceneNode, { id }: ScrollItem, reward: DashPointsReward) => {
    if (reward.state === 'LOCKED') return host.ask(DashesBar.purchase, { source: 'UNKNOWN' });
    const skus = await dashesPass.rewardsIn(host, reward.bundleId);
    return showTip(host, node, [tooltipText(words(host, 'dashes_prizeAt', id)), tooltipItems(skus.map((sku) => faceOf(sku)))]);
  };
  const wayTo = (place: number) => {
    const [from, to] = [items[place - 1]?.id ?? 0, items[place]?.id ?? 0];
    return to > from ? clamp((points - from) / (to - from), 0, 1) : Number(points >= to);
  };

  /** The prizes make room for the market, the last one first, and come back after it. */
  const prizesOnScreen = new Map<ScrollItem, SceneNode[]>();
  const sequence = (me: Host, isShowing: boolean) => {
    const inOrder = [...prizesOnScreen].sort(([a], [z]) => z.id - a.id).map(([, prizes]) => prizes);
    return me.animate(
      par(
        ...inOrder.map((prizes, turn) => [
          wait(turn * ANIMATION_STEP_DURATION_MS),
          par(...prizes.map((one) => move(one, { scale: isShowing ? 1 : 0 }, 200))),
        ]),
      ),
    );
  };
  const visitMarket = async (me: Host) => {
    view.dashBar.enabled = false;
    try {
      await sequence(me, false);
      await openMarket(me);
      await sequence(me, true);
    } finally {
      view.dashBar.enabled = true;
    }
  };

  const columns = rows(
    host,
    view.dashBar,
    ({ kind }: ScrollItem) => scenes[kind],
    async (column, item, me) => {
      const place = items.indexOf(item);
      column.stop.state = points >= item.id ? 'RewardMilestoneReached' : 'RewardMilestoneNotReached';
      column.points.text = item.kind === 'market' ? '' : short(item.id);
      column.beforeRail.visible = place > 0;
      column.afterRail.visible = !item.isLast;
      const ways = [move(column.before, { value: wayTo(place) * 2 - 1 }, 400), move(column.after, { value: wayTo(place + 1) * 2 }, 400)];
      me.start((one) => one.animate(par(...ways)));
      const { premium, milestone } = item;
      prizesOnScreen.set(item, [...(hasPremium(column) ? [column.premium] : []), ...(hasFree(column) ? [column.free] : [])]);
      me.own(() => prizesOnScreen.delete(item));
      const prizes: Promise<void>[] = [];
      if (hasPremium(column)) {
        if (hasBought) me.start((one) => playUnlockAnimation(one, column, premium));
        else showPremium(column, premium);
        if (premium) {
          prizes.push(showPrize(me, { icon: column.premiumPicture, caption: column.premiumText }, premium, milestone.assetId));
          me.on(column.collectPremium.tapped, () => void host.start(() => collect(item, premium)));
          me.on(column.premium.tapped, () => ask(column.premium, item, premium));
        }
        if (isOpening) me.start((one) => one.animate(appearing(column.premium, place)));
      }
      if (isMarket(column)) {
        const now = market.value;
        column.tokensText.text = String(now?.tokens ?? 0);
        column.tokens.visible = now?.isOpen ?? false;
        column.lock.visible = !now?.isOpen;
        me.on(column.open.tapped, () =>
          now?.isOpen ? void host.start(visitMarket) : showTip(host, column.open, words(host, 'dashes_marketWaits')),
        );
      }
      if (hasTime(column) && premium) followTime(me, column, premium);
      if (hasFree(column)) {
        const { freeReward: free } = milestone;
        showFree(column, free);
        column.special.visible = item.isSpecial;
        if (free) {
          prizes.push(showPrize(me, { icon: column.freePicture, caption: column.freeText }, free, milestone.assetId));
          me.on(column.collectFree.tapped, () => void host.start(() => collect(item, free)));
          me.on(column.free.tapped, () => ask(column.free, item, free));
        }
        if (isOpening) me.start((one) => one.animate(appearing(column.free, place)));
      }
      await Promise.all(prizes);
    },
  );

  const show = () => {
    const now = pass.value;
    if (!now) return;
    items = [...scrollItems(now, type.value, special), ...(market.isKnown && market.value ? [marketItem] : [])];
    const isMine = now.purchasedType === 'PAID_PLUS' || now.purchasedType === type.value;
    view.maxIsYours.visible = isMine;
    view.getMax.visible = !isMine;
    view.dashBar.lengthOf = (line) => barWidths[items[line]?.kind ?? 'milestone'];
    columns.show(items);
  };
  chooseTab(host, view.trackChoice, ['PAID', 'PAID_PLUS'], first.purchasedType === 'PAID_PLUS' ? 'PAID_PLUS' : type.value).watch(
    host,
    (chosen) => void (type.value = chosen),
  );
  host.on(view.getMax.tapped, () => host.ask(DashesBar.purchase, { source: 'UNKNOWN' }));

  show();
  const waiting = items.findIndex(({ premium, milestone }) =>
    [premium, milestone.freeReward].some((one) => one && isCollectAvailable(one)),
  );
  columns.reveal(waiting < 0 ? items.findIndex(({ id }) => id > points) : waiting);
  view.dashBar.enabled = false;
  await host.delay(isOpening ? ANIMATION_STEP_DURATION_MS * items.length : 500);
  points = first.currentPoints;
  if (!isOpening) show();
  isOpening = false;
  view.dashBar.enabled = true;

  host.on(type.changed, show);
  host.on(market.changed, show);
  let track = first.purchasedType;
  host.on(pass.changed, (now) => {
    if (!now) return;
    points = now.currentPoints;
    hasBought = now.purchasedType !== track;
    track = now.purchasedType;
    if (hasBought && (track === 'PAID' || track === 'PAID_PLUS')) type.value = track;
    show();
    hasBought = false;
  });
}

/** The prizes come one after the other. */
const appearing = (prize: SceneNode, place: number) => [
  () => void (prize.scale = 0),
  wait(place * ANIMATION_STEP_DURATION_MS),
  move(prize, { scale: 1 }, 260),
];

function followTime(host: Host, { time }: { readonly time: TextNode }, reward: DashPointsReward): void {
  if (isCompleted(reward)) time.text = words(host, 'dashes_got');
  else if (isExpired(reward) || reward.isMissed) time.text = words(host, 'dashes_timesUp');
  else
    countdown(host, { to: () => reward.endsAt, tick: (left) => (time.text = left > 0 ? roughTime(left) : words(host, 'dashes_timesUp')) });
}
