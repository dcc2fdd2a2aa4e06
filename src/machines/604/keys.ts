import { cells, keyOf, own, type Spin, wonBesideLines } from '../../machine/answer.ts';
import { atChosen } from '../../machine/kit/at-bet.ts';
import { celebration } from '../../machine/kit/celebration.ts';
import { feature } from '../../machine/machine.ts';
import { flight, play, popup, set, setText } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { locked } from '../../machine/steps/panel.ts';
import { int, num } from '../../runtime/record.ts';
import type { Step } from '../../runtime/steps.ts';

export const keyIcon = 12;
export const keysNeeded = 3;
export const safe = 'safe';
export const heistPrizeScene = 'slot/popups/heistComplete/scene.object';

const keySize = own('keySize', int);
const toldPrize = own('heistPrize', num);
/** Without an amount, the safe is open all the same. */
const showPrize = (spin: Spin): Step<Slot> => {
  const prize = toldPrize(spin) || wonBesideLines(spin);
  return prize > 0 ? celebration(heistPrizeScene, prize) : popup(heistPrizeScene, { txt_totalWin: '' });
};

/** Where a key has just landed, if it did. */
const freshKey = (spin: Spin): string | undefined => {
  const before = spin.before ? cells(spin.before, keyIcon).map(keyOf) : [];
  return cells(spin, keyIcon)
    .map(keyOf)
    .find((cell) => !before.includes(cell));
};

const show = (size: number) => [
  setText(`${safe}.txt_keys`, `${size}/${keysNeeded}`),
  set(`${safe}.door`, size < keysNeeded ? 'closed' : 'open'),
];
const rest: Step<Slot> = (m) => show(keySize(atChosen(m)) % keysNeeded);

/** Keys lie among the chips on the board. The third one opens the safe. */
export const keys = feature({
  play: {
    init: () => rest,
    betChosen: () => rest,
    afterReelsStop: (spin) => {
      const [size, from] = [keySize(spin), freshKey(spin)];
      if (!from || !spin.before || keySize(spin.before) === size) return undefined;
      return locked(
        flight({ icon: keyIcon }, { from, to: safe, ms: 620 }),
        show(size),
        play(safe, 'turn'),
        size === keysNeeded && [showPrize(spin), rest],
      );
    },
    idle: () => rest,
  },
});
