import type { SceneNode } from '../../../engine/nodes/node.ts';
import type { Host } from '../../../runtime/host.ts';
import { getData, type Sku } from '../../../store/rewards/api.ts';
import type { Pay } from '../kit/api.ts';
import { type WinKind, WinPopup } from './popups.ts';
import { jackpotRewards, type PlayResult } from './server.ts';

/** What a move has won, one after the other: boats, jackpots, the pond, and all ponds. */
const winsOf = (result: PlayResult): readonly (readonly [WinKind, readonly Sku[]])[] => [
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
    await popups.show(WinPopup, { kind, skus, isBesideReels });
    const flight = pay(from, skus);
    if (kind === 'board' || kind === 'cycle') await flight;
    else flight.catch((error: unknown) => host.report(error));
  }
}
