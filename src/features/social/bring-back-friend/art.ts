import { noto } from '../../../../assets/draw/noto.ts';
import { at } from '../../../../assets/draw/svg.ts';
import { landscape } from '../../../../assets/faces/landscape.ts';
import { art, icon, symbolDrawing } from '../../../../assets/package.ts';

/** A boat with somebody who waves, and a heart above it. */
const home = () => at(18, 46, 0.74, noto('sailboat')) + at(130, 106, 0.42, noto('waving-hand')) + at(146, 4, 0.32, noto('red-heart'));

export default art('bring_back_friend_facade', {
  pictures: {
    ...landscape('quay', { machine: 91, scenery: 'harbour', light: 'rosy morning' }),
    home: symbolDrawing(320, home),
    letter: icon('love-letter', 96),
    spins: icon('slot-machine', 96),
  },
});
