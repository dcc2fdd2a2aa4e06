import { both, cellOf, either, inFreeSpin, keyOf, own, type Spin, triggers } from '../../machine/answer.ts';
import { inMode } from '../../machine/kit/detectors.ts';
import { swap } from '../../machine/kit/stops.ts';
import { feature } from '../../machine/machine.ts';
import { play, replaceIcon, text } from '../../machine/screen.ts';
import { readable } from '../../machine/wire/forms.ts';
import { cellKeyAt, changedCells, featureTriggers } from '../../machine/wire/named-changes.ts';
import { anything, byKey, num, text as word } from '../../runtime/record.ts';
import { par } from '../../runtime/steps.ts';

/** Free spins by the names that the server gives them. */
export const modes = { REGULAR: 0, VIP: 1 } as const;
const isVip = both(inFreeSpin, inMode(modes.VIP));
/** Any other spin may ask for golden hats, too. */
const replacesVip = ({ triggers }: Pick<Spin, 'triggers'>): boolean =>
  triggers.some(
    ({ triggerType, targetType, winType }) => triggerType === 'VIP_REPLACEMENT' && targetType === 'VIEW_REELS' && winType === 'CHANGE_ICON',
  );

const modeIn = own('freeSpinMode', { mode: word });
/** By cell, whose name is the last piece of the key. */
const multiplierReplacement = own('multiplierReplacement', byKey(num));

export const freeSpinModeByName = (spin: Spin): Partial<Spin> => {
  const name = modeIn(spin).mode;
  return name ? { freeSpins: { ...spin.freeSpins, mode: /vip/i.test(name) ? modes.VIP : modes.REGULAR } } : {};
};

/** What the marks on the icons are worth becomes a trigger on the reels. */
export const multiplierTrigger = (spin: Spin): Partial<Spin> => {
  const values = Object.entries(multiplierReplacement(spin)).map(([key, value]) => ({ position: keyOf(cellOf(key)), value }));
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
const toldWatermarks = triggers('MULTIPLIER_REPLACEMENT', { position: anything, value: num });
const watermarks = (spin: Spin) =>
  readable(toldWatermarks(spin), ({ position, value }) => ({ position: cellKeyAt(position, reels), value }));

const [wild, hat, vipHat, hatBox] = [0, 2, 13, 14];
const reels = 5;

/** Where wilds have landed that are going to stay. */
const newSticky = changedCells('VIP_STICKY_WILDS_REPLACEMENT', reels);
const newStickyCells = (spin: Pick<Spin, 'triggers'>) => newSticky(spin).map(cellOf);

/** Wilds that are going to stay come down in a box, and step out of it. */
export const hatBoxes = feature({
  model: newStickyCells,
  play: { afterReelsStop: (found) => found.map((cell) => replaceIcon(cell, wild)) },
  takes: [hatBox],
  brings: { stops: [swap({ [wild]: hatBox }, { cells: newStickyCells })], pictures: { [hatBox]: '526-hat-box' } },
});

/** In a VIP series hats are of gold, and every wild that stays has a multiplier on it. */
export const vipWilds = feature({
  when: isVip,
  play: {
    afterReelsStop: (spin, m) =>
      par(
        ...watermarks(spin).map(({ position, value }) => {
          const symbol = `stickyWild_${position}`;
          const isNew = !watermarks(spin.before ?? spin).some((each) => each.position === position);
          return m.screen.added.includes(symbol) && [text(`${symbol}.value`, `×${value}`), isNew && play(symbol, 'land')];
        }),
      ),
  },
  takes: [vipHat],
  brings: {
    converters: [featureTriggers, freeSpinModeByName, multiplierTrigger],
    stops: [swap({ [hat]: vipHat }, { when: either(isVip, replacesVip) })],
    pictures: { [vipHat]: '526-vip-hat' },
  },
});
