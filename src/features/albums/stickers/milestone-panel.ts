/** What the stickers bring: one to four milestones side by side. */

import type { SceneNode } from '../../../engine/nodes/node.ts';
import { rows } from '../../../framework/views/rows.ts';
import { build, holder, label, sceneView, states } from '../../../framework/views/view.ts';
import { type Host, Session } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { int } from '../../../runtime/record.ts';
import { saved } from '../../../runtime/settings.ts';
import { play } from '../../../runtime/steps.ts';
import { words } from '../../../runtime/words.ts';
import { showReward, type Sku, SkuId } from '../../../store/rewards/api.ts';
import { showWinningPopup } from '../../../store/winning/api.ts';
import { isMilestoneAchieved, loadChallenge, milestonesReached, type StickersChallenge } from './challenge.ts';
import { type ActiveSet, type Milestone, StickersMilestoneServer } from './server.ts';

const log = logger('StickersMilestonePanel', Category.FEATURE);

const sizes = ['1ItemPanel', '2itemPanel', '3itemPanel', '4itemPanel'] as const;
const Panel = sceneView('GlimCardsVer2/GlimStickers/MilestonePanel/sceneStickersMilestonePanel.object', {
  panel: states('milestonePanel', ...sizes),
  milestones: holder('milestones'),
  lock: states('challengeLock', 'open', 'locked', 'unlocks'),
});
const MilestoneItem = sceneView('GlimCardsVer2/GlimStickers/MilestonePanel/sceneStickersMilestoneItem.object', {
  status: states('statusNode', 'active', 'disable'),
  required: label('stickersAmountTxt'),
  completed: holder('milestoneCompletedIcon'),
  icon: holder('rewardIcon'),
  caption: label('rewardTxt'),
  more: label('moreTxt'),
});

/** The album whose challenge the player has seen locked; 0 for none. */
const Locked = saved({ 'GlimStickers.SavedLockedAlbumId': int });

/** Items are what one remembers, so they come before coins. */
const bestOf = (rewards: readonly Sku[]): Sku | undefined => rewards.find(({ skuId }) => skuId !== SkuId.COINS) ?? rewards[0];

export async function milestonePanel(host: Host, into: SceneNode, active: ActiveSet) {
  const view = await build(host, Panel, into);
  const locked = host.get(Locked);
  const items = rows(host, view.milestones, MilestoneItem, async (item, { stickersRequired, rewards, isPaid }: Milestone, me) => {
    item.required.text = String(stickersRequired);
    item.required.visible = stickersRequired > 0;
    item.completed.visible = isPaid;
    item.status.state = isPaid ? 'disable' : 'active';
    item.more.text = rewards.length > 1 ? `+${rewards.length - 1}` : '';
    const best = bestOf(rewards);
    if (best) await showReward(me, { icon: item.icon, caption: item.caption }, best, { isShort: true });
  });
  const show = ({ milestones }: StickersChallenge) => {
    const size = sizes[milestones.length - 1];
    if (size) view.panel.state = size;
    for (const { id } of milestones.slice(sizes.length)) log.error(`milestonesView not found for id: ${id}`);
    items.show(milestones.slice(0, sizes.length));
  };

  /** Who could not win it when they looked last sees the lock open. */
  const showChallengeUnlockAnimIfNeed = async ({ isSingleMilestone, rewardLocked }: StickersChallenge) => {
    const isLocked = isSingleMilestone && rewardLocked;
    const wasLocked = locked['GlimStickers.SavedLockedAlbumId'] === active.albumId;
    view.lock.state = isLocked || wasLocked ? 'locked' : 'open';
    if (isLocked) locked['GlimStickers.SavedLockedAlbumId'] = active.albumId;
    else if (wasLocked) {
      locked['GlimStickers.SavedLockedAlbumId'] = 0;
      await host.animate(play(view.lock, 'unlocks'));
    }
  };

  /** Pays what has been reached, one milestone after the other. What can't be paid now waits for the next time. */
  const payMilestones = async (challenge: StickersChallenge) => {
    if (!isMilestoneAchieved(challenge)) return;
    for (const { id: milestoneId, rewards } of milestonesReached(challenge, challenge.points)) {
      const collect = (me: Host) => me.wait(me.get(Session).ask(StickersMilestoneServer.collect, { groupId: active.groupId, milestoneId }));
      log.info('Win popup was shown');
      const isPaid = await host.attempt(showWinningPopup(host, { title: words(host, 'stickers_won'), skuLayout: rewards, collectBtn: { clicked: collect } })); // prettier-ignore
      if (!isPaid) return;
      show(await loadChallenge(host, active));
    }
  };

  const challenge = await loadChallenge(host, active);
  show(challenge);
  return {
    challenge,
    async celebrate(): Promise<void> {
      await showChallengeUnlockAnimIfNeed(challenge);
      await payMilestones(challenge);
    },
  };
}
