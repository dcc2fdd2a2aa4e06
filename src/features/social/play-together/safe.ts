import type { SceneNode } from '../../../engine/nodes/node.ts';
import { fetchAssets, build, sceneView, states } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { storesOf } from './state.ts';

const Safe = sceneView('play_together_arena_safe/scene.object', {
  door: states('safeDoor', 'locked', 'weak', 'cracked', 'busted', 'empty'),
});

/** Whoever opens a screen with safes has fetched it before. */
export const safePackage = 'play_together_arena_safe';

/** The more milestones are reached, the less holds the door. */
const damage = ['locked', 'weak', 'cracked'] as const;
export const lookOf = (status: string, milestoneIndex: number) =>
  status === 'collected' ? 'empty' : status !== 'active' ? 'busted' : damage[Math.min(milestoneIndex, damage.length - 1)]!;

/** The safe of one card, which follows the match wherever it is shown. */
export async function showSafe(host: Host, into: SceneNode, index: number): Promise<void> {
  if (!(await fetchAssets(host, safePackage))) return;
  const { door } = await build(host, Safe, into);
  const { arena, matchUpdates } = storesOf(host);
  const show = (status: string, milestoneIndex: number) => void (door.state = lookOf(status, milestoneIndex));
  arena.watch(host, ({ userCards }) => {
    const card = userCards[index];
    if (card) show(card.status, card.user.milestoneIndex);
  });
  host.on(matchUpdates.changed, (match) => {
    const changed = arena.value.userCards.findIndex(({ user }) => user.id === match?.gameId);
    if (match && changed === index) show(match.status, match.progressMilestone.milestoneIndex);
  });
}
