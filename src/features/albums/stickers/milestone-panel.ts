/** What the stickers bring: one to four milestones side by side. */

import type { SceneNode } from '../../../engine/nodes/node.ts';
import { rows } from '../../../framework/views/rows.ts';
import { build, holder, label, sceneView, states, type ViewOf } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { int } from '../../../runtime/record.ts';
import { saved } from '../../../runtime/settings.ts';
import { play } from '../../../runtime/steps.ts';
import { showReward, type Sku, SkuId } from '../../../store/rewards/api.ts';
import { loadChallenge, type StickersChallenge, type StickersMilestone } from './challenge.ts';
import { payMilestones } from './prizes.ts';
import type { ActiveSet } from './server.ts';

const log = logger('StickersMilestonePanel', Category.FEATURE);

/**
 * Found by the number of milestones less one: three milestones give index 2, '3itemPanel'.
 */
const sizes = ['1ItemPanel', '2itemPanel', '3itemPanel', '4itemPanel'] as const;
const Panel = sceneView('GlimCardsVer2/GlimStickers/MilestonePanel/sceneStickersMilestonePanel.object', {
  panel: states('milestonePanel', ...sizes),
  single: holder('singleMilestone'),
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

/**
 * Builds the panel and fills it before returning, so the caller has the milestones on view before
 * anything is celebrated. `update` loads the challenge again and redraws; `celebrate` plays the
 * unlocking first and then pays, with `show` handed on so that the panel follows after each prize.
 */
export async function milestonePanel(host: Host, into: SceneNode, active: ActiveSet) {
  const view = await build(host, Panel, into);
  const locked = host.get(Locked);
  const fill = async (item: ViewOf<typeof MilestoneItem>, { stickersRequired, rewards, isPaid }: StickersMilestone, me: Host) => {
    item.required.text = String(stickersRequired);
    item.required.visible = stickersRequired > 0;
    item.completed.visible = isPaid;
    item.status.state = isPaid ? 'disable' : 'active';
    // The icon stands for one reward, so three rewards give '+2' and a single one gives no text.
    item.more.text = rewards.length > 1 ? `+${rewards.length - 1}` : '';
    const best = bestOf(rewards);
    // Without rewards there is no best one, so no icon is made and nothing is awaited below.
    const icon = best && showReward(me, { icon: item.icon, caption: item.caption }, best, { isShort: true });
    // A failing icon is caught here so that the rest of the item stays. It is logged only while
    // the item's host still runs.
    await icon?.catch((error: unknown) => void (me.ended || log.error('Sku icons creating error', error)));
  };
  // Both holders share one way of filling. `show` gives the milestones to one and an empty list to
  // the other, so neither keeps old items.
  const [single, several] = [view.single, view.milestones].map((into) => rows(host, into, MilestoneItem, fill));
  const show = ({ milestones, isSingleMilestone }: StickersChallenge) => {
    // With none or more than four there is no such size and the state stays as it was. Of five
    // milestones the first four are shown and the fifth is logged.
    const size = sizes[milestones.length - 1];
    if (size) view.panel.state = size;
    for (const { id } of milestones.slice(sizes.length)) log.error(`milestonesView not found for id: ${id}`);
    single!.show(isSingleMilestone ? milestones : []);
    several!.show(isSingleMilestone ? [] : milestones.slice(0, sizes.length));
  };

  /** Who could not win it when they looked last sees the lock open. */
  const showChallengeUnlockAnimIfNeed = async ({ isSingleMilestone, rewardLocked }: StickersChallenge) => {
    const isLocked = isSingleMilestone && rewardLocked;
    // The note is kept per album: a lock seen in another album doesn't count here, and its note is
    // left alone.
    const wasLocked = locked['GlimStickers.SavedLockedAlbumId'] === active.albumId;
    const unlocks = isSingleMilestone && wasLocked && !rewardLocked;
    // An unlocking starts from the locked look, so that the animation has something to open.
    view.lock.state = isLocked || unlocks ? 'locked' : 'open';
    // Example: album 12 is seen locked and 12 is saved. At a later visit the single milestone is
    // no longer locked, so the lock opens and 0 is saved. This is written before the animation is
    // awaited, so leaving halfway doesn't bring it back.
    if (isLocked) locked['GlimStickers.SavedLockedAlbumId'] = active.albumId;
    else if (wasLocked) locked['GlimStickers.SavedLockedAlbumId'] = 0;
    if (unlocks) await host.animate(play(view.lock, 'unlocks'));
  };

  const challenge = await loadChallenge(host, active.groupId);
  show(challenge);
  return {
    async update(): Promise<void> {
      show(await loadChallenge(host, active.groupId));
    },
    async celebrate(): Promise<void> {
      await showChallengeUnlockAnimIfNeed(challenge);
      await payMilestones(host, active.groupId, show);
    },
  };
}
