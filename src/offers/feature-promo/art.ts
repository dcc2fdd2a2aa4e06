import { lottoBalls } from '../../../assets/draw/lotto-balls.ts';
import { at } from '../../../assets/draw/svg.ts';
import { art, drawing, icon } from '../../../assets/package.ts';

export default art('FeaturePromo', {
  pictures: { lotto: drawing(320, 320, () => at(0, 0, 2.5, lottoBalls())), craze: icon('trophy', 320) },
});
