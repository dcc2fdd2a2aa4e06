import type { SceneNode } from '../../../../engine/nodes/node.ts';
import type { TextNode } from '../../../../engine/text/text-node.ts';
import { type Art, bindImage } from '../../../../framework/views/dynamic-art.ts';
import {
  button,
  counted,
  holder,
  label,
  optional,
  progress,
  sceneView,
  states,
  type View,
  type ViewOf,
} from '../../../../framework/views/view.ts';
import { countdown, roughTime } from '../../../../runtime/clock.ts';
import { type Host } from '../../../../runtime/host.ts';
import { move, play, wait } from '../../../../runtime/steps.ts';
import { words } from '../../../../runtime/words.ts';
import { type DashPointsReward, isCollectAvailable, isCompleted, isExpired } from '../../../../store/dash-points/api.ts';
import { hasAmount, rewardCaption, showReward, type Sku, SkuId } from '../../../../store/rewards/api.ts';
import { dashesPass } from '../server.ts';

/** Between one prize and the next, when they come or go. */
export const ANIMATION_STEP_DURATION_MS = 70;

const wayParts = {
  before: progress('before'),
  beforeRail: holder('beforeRail'),
  after: progress('after'),
  afterRail: holder('afterRail'),
  stop: states('rewardMilestone', 'RewardMilestoneNotReached', 'RewardMilestoneReached'),
  points: label('milestoneTxt'),
  /** Where the way begins. */
  track: optional(label('maxTxt')),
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
const Limited = sceneView('DashesFacelift/Arena/sceneDashBarRewardsLimited.object', {
  ...premiumParts,
  ...freeParts,
  sign: holder('limitSign'),
  time: label('limitTxt'),
  /** Where a free prize takes the place of the sign. */
  chip: holder('limitChip'),
  chipTime: label('limitChipTxt'),
  buyTrack: counted(button('buyTrackBtn')),
});
const MarketItem = sceneView('DashesFacelift/DashMarket/sceneDashMarketItem.object', {
  ...wayParts,
  open: counted(button('marketBtn')),
  tokens: holder('tokens'),
  tokensText: label('tokensTxt'),
  lock: holder('marketLock'),
});
export const scenes = { market: MarketItem, zero: Start, milestone: Milestone, timeLimited: Limited } as const;

type MilestoneView = ViewOf<typeof Milestone>;
type PremiumView = View<typeof premiumParts>;
type Column = ViewOf<typeof Start>;
export const hasPremium = (view: Column): view is PremiumView => 'premium' in view;
export const hasFree = (view: Column): view is MilestoneView => 'free' in view;
export const isMarket = (view: Column): view is ViewOf<typeof MarketItem> => 'tokens' in view;
export const hasTime = (view: Column): view is ViewOf<typeof Limited> => 'time' in view;

export function showFree(view: MilestoneView, reward: DashPointsReward | undefined): void {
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

export function showPremium(view: PremiumView, reward: DashPointsReward | undefined): void {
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

const UNLOCKING_MS = 400;
/** The better track has just been bought: its locks spring open. */
export async function playUnlockAnimation(host: Host, view: PremiumView, reward: DashPointsReward | undefined): Promise<void> {
  if (!hasTime(view)) view.premiumGround.state = 'AfterPurchasePremiumRewardBackground';
  view.lock.state = 'AfterPurchaseLockStatus';
  view.premiumIcon.state = 'AfterPurchasePremiumIcon';
  if (reward && isCollectAvailable(reward)) await host.animate(play(view.premiumCollect, 'afterPurchaseCollectBtnOnPremiumReward'));
  else {
    view.premiumCollect.state = 'EmptyCollectBtnOnPremiumReward';
    await host.delay(UNLOCKING_MS);
  }
  showPremium(view, reward);
}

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
export async function showPrize(
  host: Host,
  into: { icon: SceneNode; caption: TextNode },
  { bundleId, isPromo }: DashPointsReward,
  assetId: string,
): Promise<void> {
  const [sku] = await dashesPass.rewardsIn(host, bundleId);
  into.caption.text = amountText(host, sku);
  if (isPromo && (await bindImage(host, promoPicture(assetId), into.icon))) return;
  if (sku) await showReward(host, { icon: into.icon }, sku);
}
/** Of a prize of a promotion, in the asset of its milestone. */
export const promoPicture = (assetId: string): Art => ({ assetId, assetName: 'milestone_icon' });

/** The prizes come one after the other. */
export const appearing = (prize: SceneNode, place: number) => [
  () => void (prize.scale = 0),
  wait(place * ANIMATION_STEP_DURATION_MS),
  move(prize, { scale: 1 }, 260),
];

export function followTime(host: Host, time: TextNode, reward: DashPointsReward): void {
  if (isCompleted(reward)) time.text = words(host, 'dashes_got');
  else if (isExpired(reward) || reward.isMissed) time.text = words(host, 'dashes_timesUp');
  else
    countdown(host, { to: () => reward.endsAt, tick: (left) => (time.text = left > 0 ? roughTime(left) : words(host, 'dashes_timesUp')) });
}
