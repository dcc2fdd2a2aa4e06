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
      logo: symbolDrawing(160, wingedShoe),
      crown: icon('crown', 160),
      token: icon('coin', 96),
      market: icon('convenience-store', 200),
      bolt: icon('high-voltage', 96),
      stopwatch: icon('stopwatch', 128),
      flag: icon('chequered-flag', 96),
    },
  }),
  art('DashesFacelift', {}),
];
