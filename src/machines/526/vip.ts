import { both, cellOf, either, inFreeSpin, keyOf, own, type Spin } from '../../machine/answer.ts';
import { inMode } from '../../machine/kit/detectors.ts';
import { swap } from '../../machine/kit/stops.ts';
import { feature } from '../../machine/machine.ts';
import { play, replaceIcon, setText } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { orEmpty, readable, sent } from '../../machine/wire/forms.ts';
import { cellKeyAt, changedCells, featureTriggers } from '../../machine/wire/named-changes.ts';
import { anything, must, num, text } from '../../runtime/record.ts';
import { par, type Step } from '../../runtime/steps.ts';

/** Free spins by the names that the server gives them. */
export const modes = { REGULAR: 0, VIP: 1 } as const;
const isVip = both(inFreeSpin, inMode(modes.VIP));
/** Any other spin may ask for golden hats, too. */
const replacesVip = ({ triggers }: Pick<Spin, 'triggers'>): boolean =>
  triggers.some(
    ({ triggerType, targetType, winType }) => triggerType === 'VIP_REPLACEMENT' && targetType === 'VIEW_REELS' && winType === 'CHANGE_ICON',
  );

const modeIn = own('freeSpinMode', { mode: text });
const multiplierReplacement = own('multiplierReplacement', anything);

export const freeSpinModeByName = (spin: Spin): Partial<Spin> => {
  const name = modeIn(spin).mode;
  return name ? { freeSpins: { ...spin.freeSpins, mode: /vip/i.test(name) ? modes.VIP : modes.REGULAR } } : {};
};

interface Mark {
  readonly position: string;
  readonly value: number;
}
/** Values with their positions, or by cell: its name is the last piece of the key. */
function marksIn(told: unknown, reels: number): Mark[] {
  if (Array.isArray(told)) return told.flatMap((each) => marksIn(each, reels));
  const { position, value, ...byCell } = orEmpty(sent)(told);
  if (position !== undefined) return readable([value], (by) => ({ position: cellKeyAt(position, reels), value: must(num)(by, 'A mark') }));
  if (value !== undefined) return marksIn(value, reels);
  return readable(Object.entries(byCell), ([key, by]) => ({ position: keyOf(cellOf(key)), value: must(num)(by, key) }));
}

/** What the marks on the icons are worth becomes a trigger on the reels. */
export const multiplierTrigger = (spin: Spin): Partial<Spin> => {
  const values = marksIn(multiplierReplacement(spin), spin.reels.length);
  const trigger = {
    triggerId: 0,
    triggerType: 'MULTIPLIER_REPLACEMENT',
    winType: 'CHANGE_ICON',
    values,
    targetId: 0,
    targetType: 'VIEW_REELS',
  };
  return values.length > 0 ? { triggers: [...spin.triggers, trigger] } : {};
};
export const watermarks = ({ triggers, reels }: Pick<Spin, 'triggers' | 'reels'>): Mark[] =>
  triggers.filter(({ triggerType }) => triggerType === 'MULTIPLIER_REPLACEMENT').flatMap(({ values }) => marksIn(values, reels.length));

const [wild, hat, vipHat, hatBox] = [0, 2, 13, 14];

/** Where wilds have landed that are going to stay. */
const newSticky = changedCells('VIP_STICKY_WILDS_REPLACEMENT');
const newStickyCells = (spin: Spin) => newSticky(spin).map(cellOf);

/** Wilds that are going to stay come down in a box, and step out of it. */
export const hatBoxes = feature({
  model: newStickyCells,
  play: { afterReelsStop: (found) => found.map((cell) => replaceIcon(cell, wild)) },
  takes: [hatBox],
  brings: { stops: [swap({ [wild]: hatBox }, { cells: newStickyCells })], pictures: { [hatBox]: '526-hat-box' } },
});

const writeMarks = (spin: Spin, m: Slot, before: readonly Mark[]): Step<Slot> =>
  par(
    ...watermarks(spin).map(({ position, value }) => {
      const symbol = `stickyWild_${position}`;
      const isNew = !before.some((each) => each.position === position);
      return m.screen.added.includes(symbol) && [setText(`${symbol}.value`, `×${value}`), isNew && play(symbol, 'land')];
    }),
  );

/** In a VIP series hats are of gold, and every wild that stays has a multiplier on it. */
export const vipWilds = feature({
  when: inMode(modes.VIP),
  play: {
    afterReelsStop: (spin, m) => writeMarks(spin, m, watermarks(spin.before ?? spin)),
    freeSpinsRestore: (spin, m) => writeMarks(spin, m, watermarks(spin)),
  },
  takes: [vipHat],
  brings: {
    converters: [featureTriggers, freeSpinModeByName, multiplierTrigger],
    stops: [swap({ [hat]: vipHat }, { when: either(isVip, replacesVip) })],
    pictures: { [vipHat]: '526-vip-hat' },
  },
});
