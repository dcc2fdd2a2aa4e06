import { noto } from '../../../../assets/draw/noto.ts';
import { at } from '../../../../assets/draw/svg.ts';
import { landscape } from '../../../../assets/faces/landscape.ts';
import { art, icon, symbolDrawing } from '../../../../assets/package.ts';

/** A mountain with the clan's flag on it. */
const peak = () => at(0, 24, 0.9, noto('snow-capped-mountain')) + at(108, -8, 0.42, noto('triangular-flag'));

export default art('Clans/Challenges', {
  pictures: {
    ...landscape('valley', { machine: 3, scenery: 'alps', light: 'yellow sunrise' }),
    peak: symbolDrawing(320, peak),
    flag: icon('triangular-flag', 96),
    spins: icon('slot-machine', 96),
    wins: icon('glowing-star', 96),
  },
});
