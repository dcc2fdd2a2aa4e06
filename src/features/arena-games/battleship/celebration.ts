import type { SceneNode } from '../../../engine/nodes/node.ts';
import type { Host } from '../../../runtime/host.ts';
import { getData, type Sku } from '../../../store/rewards/api.ts';
import type { Pay } from '../kit/api.ts';
import { WinPopup } from './popups.ts';
import { jackpotRewards, type PlayResult } from './server.ts';

/** Of each popup the one that leaves the reels in sight. */
const besideReels = { charm: 'smallCharm', ship: 'smallShip', jackpot: 'smallJackpot', board: 'smallBoard', cycle: 'cycle' } as const;

/** What a move has won, one after the other: boats, jackpots, the pond, and all ponds. */
const winsOf = (result: PlayResult): readonly (readonly [keyof typeof besideReels, readonly Sku[]])[] => [
  ['charm', result.cells.flatMap(({ rewards }) => rewards.filter((sku) => !getData(sku, 'multiplier')))],
  ['ship', result.ships.flatMap(({ rewards }) => rewards)],
  ['jackpot', jackpotRewards(result)],
  ['board', result.boardCompletionRewards],
  ['cycle', result.boardCycleCompletionRewards],
];

/** Shows all that has been won, and lets it fly from a node. `popups` is where it shows: the arena, or the machine around it. */
export async function celebrate(
  host: Host,
  popups: Host,
  result: PlayResult,
  from: SceneNode,
  pay: Pay,
  isBesideReels = false,
): Promise<void> {
  for (const [kind, skus] of winsOf(result)) {
    if (skus.length === 0) continue;
    await popups.show(WinPopup, { kind: isBesideReels ? besideReels[kind] : kind, skus });
    const flight = pay(from, skus);
    if (kind === 'board' || kind === 'cycle') await flight;
    else flight.catch((error: unknown) => host.report(error));
  }
}
