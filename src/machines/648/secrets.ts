import { type Cell, cells, type Grid, inFreeSpin, keyOf, type Spin } from '../../machine/answer.ts';
import { iconIn } from '../../machine/kit/detectors.ts';
import { feature } from '../../machine/machine.ts';
import { add, changeBeneath, play, removeAll, replaceIcon, set } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { Random } from '../../runtime/random.ts';
import { par, type Step, wait } from '../../runtime/steps.ts';
import { cardBack, lastOpenIcon, scatterStateOf, stuckWild, suns } from './icons.ts';

export const cardScene = 'slot/popups/secretCard/scene.object';
export const frameScene = 'slot/popups/StickyWild/scene.object';
export const startScene = 'slot/popups/freespins/start.object';

const random = new Random(); // only for looks
const restored = (spin: Spin) =>
  inFreeSpin(spin) ? spin.changes.flatMap(({ by, position }) => (by === 'previousStickyIcons' ? keyOf(position) : [])) : [];

/** What the reels stop on: secrets with their back up, and beneath a wild that stays any icon, or it would seem to land again. */
export function winTapes(icons: Grid, spin: Spin, field: number): Grid {
  const held = restored(spin);
  const shown = (icon: number, cell: Cell) => {
    if (icon > lastOpenIcon) return cardBack;
    return held.includes(keyOf(cell)) && scatterStateOf(icon) === 'NONE' ? random.nextInRange(3, 12) : icon;
  };
  return icons.map((lines, reel) => lines.map((icon, line) => shown(icon, { field, reel, line })));
}

/** The table is set: no card lies open before the first spin. */
export const atStart = (icons: Grid): Grid => icons.map((lines) => lines.map((icon) => (icon >= cardBack ? 6 : icon)));

/** Secret cards turn over one after the other. */
function reveal(spin: Spin): Step<Slot> {
  const secrets = cells(spin, 17, 18);
  return par(
    ...secrets.map((cell, i): Step<Slot> => [wait(350 * i), changeBeneath({ scene: cardScene, after: 'open' }, cell, iconIn(spin, cell))]),
  );
}

const namesOf = (cell: Cell) => [`stuck_${keyOf(cell)}`, `stuck_frame_${keyOf(cell)}`] as const;
const isStuck = (m: Slot, cell: Cell) => m.screen.added.includes(namesOf(cell)[0]);

/** The suns of the last spin become wilds, and stay with those that were there before. */
const stick =
  (isShown: boolean): Step<Slot> =>
  (m) => {
    const fresh = cells(m.spin, stuckWild, ...suns).filter((cell) => !isStuck(m, cell));
    return par(
      ...fresh.map((cell): Step<Slot> => {
        const [symbol, frame] = namesOf(cell);
        const added = [add({ icon: stuckWild }, { as: symbol, on: keyOf(cell) }), add(frameScene, { as: frame, on: keyOf(cell) })];
        return [added, isShown ? par(play(symbol, 'land'), play(frame, 'show')) : set(frame, 'static')];
      }),
    );
  };
const clear = removeAll('stuck_');

export const secrets = feature({
  play: {
    freeSpinsRestore: () => stick(false),
    beforeReelsStart: ({ next }) => (next === 'freeSpin' ? stick(true) : clear),
    afterReelsStop: (spin) => [reveal(spin), cells(spin, stuckWild).map((cell) => replaceIcon(cell, stuckWild))],
    idleEntering: () => clear,
  },
});
