import type { SceneNode } from '../../../engine/nodes/node.ts';
import { fetchAssets, build, sceneView, states } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { isBusted } from './model.ts';
import { isEmptied, storesOf } from './state.ts';

const Safe = sceneView('play_together_arena_safe/scene.object', {
  door: states('safeDoor', 'locked', 'weak', 'cracked', 'busted', 'empty'),
});

/** Whoever opens a screen with safes has fetched it before. */
export const safePackage = 'play_together_arena_safe';

/** The more milestones are reached, the less holds the door. */
const damage = ['locked', 'weak', 'cracked'] as const;
const lookOf = (status: string, milestoneIndex: number, hasRewards: boolean) =>
  status === 'active' ? damage[Math.min(milestoneIndex, damage.length - 1)]! : hasRewards ? 'busted' : 'empty';

/** The safe of one card, which follows the match wherever it is shown. */
export async function showSafe(host: Host, into: SceneNode, index: number): Promise<void> {
  if (!(await fetchAssets(host, safePackage))) return;
  const { door } = await build(host, Safe, into);
  const { arena, matchUpdates } = storesOf(host);
  const show = (matchId: string, status: string, milestoneIndex: number) =>
    void (door.state = lookOf(status, milestoneIndex, isBusted(status) && !isEmptied(host, matchId)));
  arena.watch(host, ({ userCards }) => {
    const card = userCards[index];
    if (card) show(card.user.id, card.status, card.user.milestoneIndex);
  });
  host.on(matchUpdates.changed, (match) => {
    const changed = arena.value.userCards.findIndex(({ user }) => user.id === match?.gameId);
    if (match && changed === index) show(match.gameId, match.status, match.progressMilestone.milestoneIndex);
  });
}
