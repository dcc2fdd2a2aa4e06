import { range } from '../../runtime/numbers.ts';
import { cellOf } from '../answer.ts';
import { kept } from '../stand-in/kept.ts';
import type { Rules } from '../stand-in/rules.ts';
import { type Settings, selectRoute } from './reel-selector.ts';
import { isPlain } from './wilds.stand-in.ts';

/** By the number of reels, what the player has chosen. */
export const activeReels = (reels: number) => kept('active reels', () => ({ last: reels - 1 }));

export function reelSelector({ reels, icons, gathersIcons, key }: Settings): Rules {
  const chosen = activeReels(reels);
  return {
    always: (spin) => {
      const { last } = chosen(spin);
      const isActive = (cell: string) => cellOf(cell).reel <= last;
      for (const cell of spin.find(...Object.keys(icons).map(Number))) {
        if (isActive(cell)) continue;
        const icon = spin.iconAt(cell);
        spin.set(cell, icons[icon]!);
        const free = gathersIcons && spin.random.pick(spin.cells.filter((each) => isActive(each) && isPlain(spin, each)));
        if (free) spin.set(free, icon);
      }
    },
    tell: (spin) => void (spin.own['lastReelsMultiplier'] = `${key}${chosen(spin).last}`),
    atRest: {
      [selectRoute]: (spin) => {
        const wanted = spin.args['reelsMultiplier'] ?? '';
        const last = range(reels).findIndex((reel) => wanted === `${key}${reel}`);
        if (last < 0) throw new Error(`"${wanted}" is no choice of reels: it should be "${key}0" to "${key}${reels - 1}".`);
        chosen(spin).last = last;
      },
    },
  };
}
