import { own } from '../../machine/answer.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { iconRange } from '../../machine/kit/icon-range.ts';
import { machineGame } from '../../machine/kit/machine-game.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { feature, type Field, machine } from '../../machine/machine.ts';
import { set } from '../../machine/screen.ts';
import { sound } from '../../machine/steps/sounds.ts';
import { int, list } from '../../runtime/record.ts';
import { par } from '../../runtime/steps.ts';

export const [bonus, wild, garland] = [0, 1, 12];
/** Free spins turn so many fields for three, four or five flowers. */
export const fieldsByMode = [2, 3, 4];
const freeFields = [1, 2, 3, 4];
/** Where the server tells them, the free spins turn so many fields. */
const gameFieldsIds = own('gameFieldsIds', list(int));
const field: Field = { reels: 5, rows: 3 };

export const blinkScene = (reel: number) => `slot/blinking/icon_${bonus}_${reel}.object`;

/** The server's second range of numbers, on the fields of the free spins. */
export const secondRange = Object.fromEntries([0, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12].map((icon, i) => [13 + i, icon]));

const series = freeSpins({
  count: 7,
  modes: [0, 1, 2],
  modeByScatters: true,
  endTexts: ({ freeSpins: { total } }) => ({ txt_freeSpins: `${total}` }),
});
const indicator = 'fs_indicator';
const countFields = ({ toSpin }: { toSpin: readonly number[] }) => set(indicator, `show_${toSpin.length - 1}`);

/** Flowers open the beach: free spins turn two to four fields at once. */
export const m357 = machine(357, {
  fields: [{ ...field, during: 'spin' }, ...freeFields.map((): Field => ({ ...field, during: 'freeSpin' }))],
  plays: [
    ({ kind, mode }, spin) => {
      if (kind !== 'freeSpin') return undefined;
      const told = gameFieldsIds(spin).length;
      return freeFields.slice(0, fieldsByMode.includes(told) ? told : fieldsByMode[mode]);
    },
  ],
  icons: { wild, scatter: bonus, paying: [2, 3, 4, 5, 6, 7, 8, 9, 10, 11, garland] },
  pictures: { [garland]: 'garland' },
  // The flower of each reel blinks in the colour that its reel has in the garland.
  marks: { blinking: (icon, cell) => (icon === bonus && cell ? { scene: blinkScene(cell.reel) } : undefined) },
  features: {
    // Its flowers need no jump to be seen: they blink.
    freeSpins: {
      ...series,
      freeSpinsBegin: [sound.freeSpinsWon, series.startPopup, par(series.background, series.showCounter)],
    },
    fields: feature({
      play: {
        freeSpinsBegin: countFields,
        freeSpinsRestore: countFields,
        freeSpinsEnd: () => set(indicator, 'default'),
      },
    }),
    secondRange: iconRange({ fields: freeFields, icons: secondRange }),
    dive: machineGame({ name: 'dive', type: 'DeepDive' }),
    megaWin: megaWin(),
  },
});
