import { showTip, tooltipText } from '../../../framework/toolkit/tooltip.ts';
import { inTurns, type MilestoneLook, milestoneParts, type RewardFace, trackOf } from '../../../framework/views/kit-views.ts';
import { holder, label, list, progress, sceneView, type View } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { mapped, stateSwitch } from '../../../runtime/observable.ts';
import { words } from '../../../runtime/words.ts';
import {
  type DashPointsMilestone,
  type DashPointsReward,
  type DashPointsState,
  freePrizeOf,
  getMilestonesForType,
  isCollectAvailable,
  rewardsOf,
} from '../../../store/dash-points/api.ts';
import { collectRewards, faceOf, showReward } from '../../../store/rewards/api.ts';
import { dashesPass } from './server.ts';

export const passParts = {
  track: list('track'),
  pointsRoom: holder('passPoints'),
  bar: progress('passBar'),
  points: label('passTxt'),
  prize: holder('passPrize'),
};
const Milestone = sceneView('Dashes/Arena/sceneMilestone.object', milestoneParts);

interface Stop extends MilestoneLook {
  readonly id: number;
  readonly prize: DashPointsReward;
}

const faceIn =
  ({ bundleId }: DashPointsReward): RewardFace =>
  async (host, into) =>
    inTurns((await dashesPass.rewardsIn(host, bundleId)).map((sku) => faceOf(sku)))(host, into);

/** The next stop that has something for this player. */
const nextFor = (pass: DashPointsState) => getMilestonesForType(pass, pass.purchasedType).find(({ isReached }) => !isReached);
const nextPrize = (next: DashPointsMilestone | undefined) => next && (freePrizeOf(next) ?? rewardsOf(next)[0])?.bundleId;

/** The way that the finished missions lead: its prizes wait until the player taps them. */
export function showPass(host: Host, view: View<typeof passParts>): void {
  const track = trackOf<Stop>(host, view.track, Milestone);
  const pass = host.get(dashesPass);
  pass.watch(host, (now) => {
    view.track.visible = view.pointsRoom.visible = now !== undefined;
    if (!now) return;
    const next = nextFor(now);
    view.bar.value = next ? now.currentPoints / next.pointsNeeded : 1;
    view.points.text = next ? `${now.currentPoints} / ${next.pointsNeeded}` : words(host, 'dashes_passDone');
    const stops = getMilestonesForType(now, 'FREE').flatMap((milestone): Stop | readonly Stop[] => {
      const [{ pointsNeeded }, prize] = [milestone, freePrizeOf(milestone)];
      return prize
        ? {
            id: pointsNeeded,
            points: pointsNeeded,
            prize,
            reward: faceIn(prize),
            status: isCollectAvailable(prize) ? 'ready' : prize.state === 'COLLECTED' ? 'taken' : 'plain',
          }
        : [];
    });
    track.show(stops, now.currentPoints);
  });
  stateSwitch(
    host,
    mapped(pass, (now) => now && nextPrize(nextFor(now))),
    async (me, bundleId) => {
      const [prize] = bundleId ? await dashesPass.rewardsIn(me, bundleId) : [];
      if (prize) await showReward(me, { icon: view.prize }, prize);
    },
  );
  host.on(track.tapped, async ([, { id, prize }]) => {
    if (!isCollectAvailable(prize)) return showTip(host, view.track, [tooltipText(words(host, 'dashes_prizeAt', id))]);
    return collectRewards(host, view.track, (me) => me.ask(dashesPass.collect, { points: id, bundleId: prize.bundleId }));
  });
}
