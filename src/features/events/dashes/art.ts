import { noto } from '../../../../assets/draw/noto.ts';
import { at, group } from '../../../../assets/draw/svg.ts';
import { art, icon, symbolDrawing } from '../../../../assets/package.ts';

/** The wing sweeps back from the heel. */
const wing = () => group({ transform: 'translate(132 28) scale(-0.56 0.56)' }, noto('wing'));
const wingedShoe = () => at(44, 36, 0.84, noto('running-shoe')) + wing();

export default [
  art('Dashes', {
    pictures: {
      shoe: symbolDrawing(332, wingedShoe),
      crown: icon('crown', 160),
      token: icon('coin', 96),
      market: icon('convenience-store', 200),
      flag: icon('chequered-flag', 96),
    },
  }),
  // Apart, since lobby and machines show them without the arena.
  art('Dashes/MachineIcon', {
    pictures: { logo: symbolDrawing(160, wingedShoe), bolt: icon('high-voltage', 96), stopwatch: icon('stopwatch', 128) },
  }),
  art('DashesFacelift', {}),
];
