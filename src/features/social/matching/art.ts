import { noto } from '../../../../assets/draw/noto.ts';
import { at, turn } from '../../../../assets/draw/svg.ts';
import { art, symbolDrawing } from '../../../../assets/package.ts';

/** Two glasses that clink, and what springs from them. */
const cheers = () =>
  at(14, 58, 0.72, turn(-8, 128, 128, noto('clinking-glasses'))) +
  at(122, 0, 0.42, turn(12, 128, 128, noto('two-hearts'))) +
  at(18, 8, 0.3, noto('sparkles'));

export default art('MatchingSystem', { pictures: { cheers: symbolDrawing(332, cheers) } });
