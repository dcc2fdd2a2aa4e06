import { noto } from '../../../assets/draw/noto.ts';
import { group } from '../../../assets/draw/svg.ts';
import { art, icon, symbolDrawing } from '../../../assets/package.ts';

export default art('BonusGame', {
  pictures: {
    popper: icon('party-popper', 240),
    'popper-left': symbolDrawing(240, () => group({ transform: 'translate(256 0) scale(-1 1)' }, noto('party-popper'))),
    hat: icon('top-hat', 200),
    rabbit: icon('rabbit-face', 200),
  },
});
