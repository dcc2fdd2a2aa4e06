import { noto } from '../../../../assets/draw/noto.ts';
import { at } from '../../../../assets/draw/svg.ts';
import { coin } from '../../../../assets/draw/treasure.ts';
import { art, drawing } from '../../../../assets/package.ts';

export default art('vevu_antebet', {
  pictures: { 'turn-off': drawing(160, 160, () => coin(74, 86, 66) + at(84, 4, 0.56, noto('high-voltage')), { over: 12 }) },
});
