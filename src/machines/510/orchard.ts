import { areaOf, type Cell, cells, keyOf, type Spin } from '../../machine/answer.ts';
import { fullStacks } from '../../machine/kit/detectors.ts';
import { feature } from '../../machine/machine.ts';
import { add, hold, play, remove, removeAll, set } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { cheer } from '../../machine/steps/win-lines.ts';
import { par, type Step } from '../../runtime/steps.ts';

export const scatter = 1;
export const neededScatters = 3;
/** Whether enough scatters can lie there in the end: those up to this reel, and one on each that still turns. */
export function canStillWin(spin: Spin, reel: number): boolean {
  const landed = cells(spin, scatter).filter((cell) => cell.reel <= reel).length;
  return reel < 3 || landed + spin.reels.length - 1 - reel >= neededScatters;
}

/** A basket of apples, which is wild. */
export const wildIconReplacement = 12;
export const wildCoversPath = 'slot/popups/wildCover/scene.object';

/** Reels with nothing but baskets. */
const covered = (spin: Spin) => fullStacks(spin, wildIconReplacement);

const cover =
  (spin: Spin, state: 'show' | 'static'): Step<Slot> =>
  (m) =>
    par(
      ...covered(spin).map((column) => {
        const as = nameOf(column);
        return (
          !m.screen.added.includes(as) && [
            add(wildCoversPath, { as, on: areaOf(column) }),
            state === 'show' ? play(as, state) : set(as, state),
          ]
        );
      }),
    );

const nameOf = ([top]: readonly Cell[]) => `wildCover_${keyOf(top!)}`;
/** A server may turn covered reels, too. */
const fellIn: Step<Slot> = ({ spin, screen }) => {
  const standing = new Set(covered(spin).map(nameOf));
  return screen.added.filter((name) => name.startsWith('wildCover_') && !standing.has(name)).map(remove);
};

/** Scatters may be told as they have landed. What has taken their place is seen at once. */
const replacedScatters = (spin: Spin): Partial<Spin> => {
  const replaced = spin.changes.filter(({ position, fromIcon }) => position.field === 0 && fromIcon === scatter);
  if (!replaced.length) return {};
  const fields = spin.fields.map((grid) => grid.map((lines) => [...lines]));
  for (const { position, toIcon } of replaced) fields[0]![position.reel]![position.line] = toIcon;
  return { fields, reels: fields[spin.playing[0]!]! };
};

/** A tree stands on each reel that is full of baskets, together with the win lines. While respins go on, it stays with its reel. */
export const wildCovers = feature({
  play: {
    init: (spin) => cover(spin, 'static'),
    afterReelsStop: () => fellIn,
    duringWinLines: (spin) => cover(spin, 'show'),
    respinsBegin: (spin) => cheer(cells(spin, wildIconReplacement).map(keyOf)),
    beforeReelsStart: (spin) => (spin.next === 'respin' ? hold(covered(spin).flat(), spin.playing[0]) : removeAll('wildCover_')),
  },
  takes: [wildIconReplacement],
  brings: { converters: [replacedScatters], wildIcons: [wildIconReplacement], pictures: { [wildIconReplacement]: '510-basket' } },
});
