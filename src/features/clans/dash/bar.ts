/** The clan's way from prize to prize. */

import type { ListNode } from '../../../engine/input/list.ts';
import type { SceneNode } from '../../../engine/nodes/node.ts';
import { createAnchorOver } from '../../../framework/motion/anchor.ts';
import { rewardParts, showReward } from '../../../framework/views/kit-views.ts';
import { rows } from '../../../framework/views/rows.ts';
import { build, button, holder, label, list, progress, sceneView, states, type View } from '../../../framework/views/view.ts';
import { ArenaRewards } from '../../../lobby/arena-rewards/api.ts';
import { type Host, Session } from '../../../runtime/host.ts';
import { isSameData } from '../../../runtime/same-data.ts';
import { logEvent } from '../../../runtime/server.ts';
import { play } from '../../../runtime/steps.ts';
import { latest, shared } from '../../../runtime/turns.ts';
import { collectRewards, faceOf, flyRewards, showRewards, type Sku } from '../../../store/rewards/api.ts';
import { type ClanDashBarInfoState, type ClanDashPassItemModel, isRewardAvailable, noBar, passItems } from './model.ts';
import { purchasePremium } from './premium.ts';
import { barState, log, rewardsState } from './state.ts';
import { eligibilityTip, requiredPointsTip, rewardTip } from './tooltips.ts';

const PassItem = sceneView('Clans/ClanDash/scenePassItem.object', {
  before: progress('before'),
  after: progress('after'),
  background: states('itemBackground', 'full', 'short'),
  milestone: states('milestoneLook', 'notReached', 'reached', 'passed'),
  number: states('milestoneNumber', 'number', 'star'),
  numberText: label('milestoneTxt'),
  requiredPoints: button('requiredPointsWidget'),
  free: holder('freeSlot'),
  premium: holder('premiumSlot'),
});
const PassReward = sceneView('Clans/ClanDash/scenePassReward.object', {
  ...rewardParts,
  slot: states('slotLook', 'locked', 'collected', 'ready', 'notReady', 'disabled'),
  tap: button('slotBtn'),
  pin: holder('tooltipPin'),
});
const Fly = sceneView('Clans/ClanDash/sceneRewardFly.object', {
  root: states('rewardFly', 'showFlyAnimation'),
  icons: holder('skuIconContainer'),
});
const FlyIcon = sceneView('Clans/ClanDash/sceneRewardFlyIcon.object', { icon: holder('rewardIcon') });

export const barParts = { bar: list('passBar') };

/** One prize of a milestone. */
type ClanDashPassRewardModel = ClanDashBarInfoState['milestones'][number]['rewards'][number];
type SlotLook = 'locked' | 'collected' | 'ready' | 'notReady' | 'disabled';
const tileOf = { locked: 'locked', collected: 'taken', ready: 'ready', notReady: 'plain', disabled: 'plain' } as const;

export function slotLook(
  { type, rewardId }: Pick<ClanDashPassRewardModel, 'type' | 'rewardId'>,
  { barState: bar, isCurrentMilestoneReached }: Pick<ClanDashPassItemModel, 'barState' | 'isCurrentMilestoneReached'>,
  /** Nothing until the server has told which rewards wait. */
  hasReward: (rewardId: string) => boolean | undefined,
): SlotLook {
  if (!isRewardAvailable(bar, type)) return 'locked';
  if (rewardId) {
    const isHeld = hasReward(rewardId);
    return isHeld === undefined ? 'notReady' : isHeld ? 'ready' : 'collected';
  }
  return isCurrentMilestoneReached ? 'disabled' : 'notReady';
}

/** What somebody has collected rises out of its slot. */
async function flyOut(host: Host, from: SceneNode, rewards: readonly Sku[]): Promise<void> {
  if (rewards.length === 0) return;
  await host.run(async (me) => {
    const view = await build(me, Fly, from);
    await showRewards(me, view.icons, rewards, { tile: FlyIcon });
    await me.animate(play(view.root, 'showFlyAnimation'));
  });
}

/** Answers whether it is the player's now. One that the server doesn't have any more goes from the bar, too. */
async function collectReward(host: Host, rewardId: string): Promise<boolean> {
  const { status } = await host.ask(ArenaRewards.collect, { rewardId });
  const rewards = host.get(rewardsState);
  if (status === 'SUCCESS') rewards.set(rewards.value.without(rewardId));
  else {
    log.info(`The reward ${rewardId} was not collected: ${status}`);
    host.get(Session).start((me) => rewardsState.update(me));
  }
  return status === 'SUCCESS';
}

/** How far players look. */
function logScroll(host: Host, bar: ListNode): void {
  let [first, last] = [Infinity, -Infinity];
  host.start(async (me) => {
    await me.delay(1000);
    host.on(bar.scrolled, () => {
      for (let column = 0; column < bar.count; column++) {
        const [start, end] = bar.spanOf(column) ?? [-1, 0];
        if (start >= bar.scroll && end <= bar.scroll + bar.width) [first, last] = [Math.min(first, column), Math.max(last, column)];
      }
    });
  });
  host.own(() => {
    if (last >= first) logEvent(host, 'CLAN_GO_BAR_SCROLLED', { first_column: String(first), last_column: String(last) });
  });
}

/** Sends those nodes on that are in the state from which they should go, and answers them. */
const executeAnimations = <S extends string>(all: readonly (readonly [node: { state: S }, from: S, to: S])[]) =>
  all.filter(([node, from, to]) => {
    if (node.state !== from) return false;
    node.state = to;
    return true;
  });
const unlockAfterMs = 900;

interface Slot {
  readonly id: string;
  readonly reward: ClanDashPassRewardModel;
  readonly look: SlotLook;
}
/** All that a column shows. One that shows the same as before is not drawn anew. */
type Column = Omit<ClanDashPassItemModel, 'barState'> & { readonly slots: readonly Slot[] };
const isPremium = ({ reward }: Slot) => reward.type === 'PREMIUM';

function columnsOf(bar: ClanDashBarInfoState, hasReward: Parameters<typeof slotLook>[2], before: readonly Column[]): Column[] {
  return passItems(bar).map(({ barState: _, ...item }): Column => {
    const { rewards } = item.milestoneModel;
    const slots = rewards.map((reward, i): Slot => ({
      id: `${reward.type} ${i}`,
      reward,
      look: slotLook(reward, { ...item, barState: bar }, hasReward),
    }));
    const column = { ...item, slots };
    const known = before.find(({ id }) => id === item.id);
    return known && isSameData(known, column) ? known : column;
  });
}

/** `isUnlocking`: the premium prizes have just become the player's. They open before their eyes, also if that happens here. */
export function showBar(host: Host, view: View<typeof barParts>, isUnlocking: boolean): void {
  const [bar, rewards] = [host.get(barState), host.get(rewardsState)];
  const closed: (readonly [node: { state: SlotLook }, from: SlotLook, to: SlotLook])[] = [];
  const collect = shared(
    host,
    async (me, node: SceneNode, { rewardId, rewards: skus }: ClanDashPassRewardModel) => {
      const place = createAnchorOver(me, node); // once it is collected, its slot is made anew
      const flight = () => Promise.all([flyOut(me, place, skus), flyRewards(me, place, skus)]);
      await collectRewards(me, flight, async (session) => ((await collectReward(session, rewardId)) ? skus : undefined));
    },
    (_, { rewardId }) => rewardId,
  );

  const showSlots = (me: Host, into: SceneNode, slots: readonly Slot[]) =>
    rows(me, into, PassReward, (row, slot: Slot, one) => {
      const { look, reward } = slot;
      const opensNow = isUnlocking && isPremium(slot) && look !== 'locked';
      row.slot.state = opensNow ? 'locked' : look;
      if (opensNow) closed.push([row.slot, 'locked', look]);
      const [first, ...others] = reward.rewards;
      const several = { icon: 'ui/gift', caption: `×${reward.rewards.length}` };
      showReward(one, row, others.length > 0 ? several : first && faceOf(first), tileOf[look]);
      one.on(row.tap.tapped, () => {
        if (look === 'ready') return void host.start(() => collect(row.tap, reward));
        if (look === 'disabled') return eligibilityTip(host, row.pin);
        if (look === 'locked') return purchasePremium(host, 'ClanDashLockedRewardClicked');
        return others.length > 0 ? rewardTip(host, row.tap, reward.rewards, row.pin) : undefined;
      });
    }).show(slots);

  const shown = rows(
    host,
    view.bar,
    PassItem,
    (row, item: Column, me) => {
      row.before.value = item.wayHere * 2 - 1;
      row.after.value = item.wayOn * 2;
      row.background.state = item.isLastMilestone ? 'short' : 'full';
      row.number.state = item.milestoneModel.milestone === 0 ? 'star' : 'number';
      row.numberText.text = String(item.milestoneModel.milestone);
      row.milestone.state = item.isNextMilestoneReached ? 'passed' : item.isCurrentMilestoneReached ? 'reached' : 'notReached';
      if (!item.isCurrentMilestoneReached && item.pointsToCurrentMilestone > 0)
        me.on(row.requiredPoints.tapped, () => requiredPointsTip(host, row.requiredPoints, item));
      showSlots(
        me,
        row.free,
        item.slots.filter((slot) => !isPremium(slot)),
      );
      showSlots(me, row.premium, item.slots.filter(isPremium));
    },
    { keepsFilled: true },
  );
  const unlock = latest(host, async (me) => {
    await me.delay(unlockAfterMs);
    isUnlocking = false;
    executeAnimations(closed.splice(0));
  });
  let columns: readonly Column[] = [];
  let wasPremium = bar.value === noBar || bar.value.isPremiumPurchased;
  const show = () => {
    const isFirst = columns.length === 0;
    const { isPremiumPurchased } = bar.value;
    isUnlocking ||= isPremiumPurchased && !wasPremium;
    wasPremium = isPremiumPurchased;
    if (isUnlocking) host.start(() => unlock());
    columns =
      bar.value === noBar ? [] : columnsOf(bar.value, (id) => (rewards.value.isKnown ? rewards.value.hasReward(id) : undefined), columns);
    shown.show(columns);
    if (!isFirst || columns.length === 0) return;
    const waits = columns.findIndex(({ slots }) => slots.some(({ look }) => look === 'ready'));
    shown.reveal(waits >= 0 ? waits : Math.max(0, columns.findIndex((one) => !one.isCurrentMilestoneReached) - 1));
  };
  bar.watch(host, show);
  host.on(rewards.changed, show);
  logScroll(host, view.bar);
}
