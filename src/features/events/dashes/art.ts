import { noto } from '../../../../assets/draw/noto.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { at, each, group, type Svg } from '../../../../assets/draw/svg.ts';
import { art, drawing, icon, symbolDrawing } from '../../../../assets/package.ts';

/** The wing sweeps back from the heel. */
const wing = () => group({ transform: 'translate(132 28) scale(-0.56 0.56)' }, noto('wing'));
const wingedShoe = () => at(44, 36, 0.84, noto('running-shoe')) + wing();

const stripes = [
  ['#b06af8', '#8434e0', '#4c149c'],
  ['#ffe45c', '#ffbe1c', '#ec7c08'],
];
/** Cloth over a market stall; each stripe ends round. */
const awning = (): Svg =>
  each(11, (i) => solid([{ d: `M${i * 72} 4H${i * 72 + 72}V48a36 26 0 0 1 -72 0z`, c: stripes[i % 2]!, soft: 4 }], { line: 5 }));

export default [
  art('Dashes', {
    pictures: {
      shoe: symbolDrawing(332, wingedShoe),
      crown: icon('crown', 160),
      token: icon('coin', 96),
      market: icon('convenience-store', 200),
      flag: icon('chequered-flag', 96),
      awning: drawing(792, 78, awning),
    },
  }),
  // Apart, since lobby and machines show them without the arena.
  art('Dashes/MachineIcon', {
    pictures: { logo: symbolDrawing(160, wingedShoe), bolt: icon('high-voltage', 96), stopwatch: icon('stopwatch', 128) },
  }),
  art('DashesFacelift', {}),
];
