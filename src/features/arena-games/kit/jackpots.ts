import type { SceneNode } from '../../../engine/nodes/node.ts';
import { ProgressNode } from '../../../engine/nodes/progress.ts';
import { TextNode } from '../../../engine/text/text-node.ts';
import { count } from '../../../framework/motion/motion.ts';
import type { Host } from '../../../runtime/host.ts';
import { move } from '../../../runtime/steps.ts';
import { commas } from '../../../runtime/words.ts';
import { type ArenaJackpotType, jackpotTypes } from './server.ts';

export interface JackpotLevel {
  readonly type: ArenaJackpotType;
  readonly amount: number;
  /** From 0 to 1. */
  readonly progress: number;
}

/**
 * Fills the nodes of a scene that shows the four jackpots: with the names "mini", "minor" … they are `miniCoinsTxt` and
 * `miniProgress`, `minorCoinsTxt` and so on. What comes back shows other amounts, and tells where things fly to.
 */
export function jackpotPanel(host: Host, panel: SceneNode, names: readonly [string, string, string, string]) {
  const levels = new Map(
    jackpotTypes.map((type, i) => {
      const [coins, bar] = [panel.findAs(TextNode, `${names[i]}CoinsTxt`)!, panel.findAs(ProgressNode, `${names[i]}Progress`)!];
      return [type, { coins, bar, amount: 0 }] as [ArenaJackpotType, { coins: TextNode; bar: ProgressNode; amount: number }];
    }),
  );
  return {
    show(jackpots: readonly JackpotLevel[]): void {
      for (const { type, amount, progress } of jackpots) {
        const level = levels.get(type)!;
        if (amount !== level.amount)
          host.start((me) => me.animate(count(level.coins, level.amount, amount, level.amount ? 600 : 0, commas)));
        level.amount = amount;
        host.start((me) => me.animate(move(level.bar, { value: progress }, 300)));
      }
    },
    meterOf: (type: ArenaJackpotType): SceneNode => levels.get(type)!.bar,
  };
}
