import { tutorial } from '../../../framework/tutorial/tutorial.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';
import { SkuId } from '../../../store/rewards/api.ts';
import { blastGame, type PlayResult } from './server.ts';

export const bringsSuperBoom = ({ cells, boardCompletionRewards, boardCycleCompletionRewards }: PlayResult): boolean =>
  [...cells.flatMap(({ rewards }) => rewards), ...boardCompletionRewards, ...boardCycleCompletionRewards].some(
    ({ skuId, skuData: { amount = 0 } }) => skuId === SkuId.BLAST_SUPER_BOOM_BOOSTER && amount !== 0,
  );

/** Explains the first Super Boom that a play brings. The button is found by the id "superBoom". */
export async function learnSuperBoom(host: Host, result: PlayResult): Promise<void> {
  if (!bringsSuperBoom(result)) return;
  const text = words(host, 'blast_tutorialSuperBoom');
  await tutorial(host, 'blast-super-boom', 'Remote', [{ text, highlight: ['superBoom'] }]);
  await host.get(blastGame.board).refresh();
}
