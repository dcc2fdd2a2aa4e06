import { lottoBalls } from '../../../assets/draw/lotto-balls.ts';
import { at } from '../../../assets/draw/svg.ts';
import { bar } from '../../../assets/draw/ui/surfaces.ts';
import { art, drawing, icon } from '../../../assets/package.ts';
import { hill } from './hill.art.ts';

export default art('BottomBar2023', {
  pictures: {
    ground: drawing(24, 88, () => bar(24, 88, {}, 'above'), { slice: [4, 0, 4, 0] }),
    hill: drawing(176, 40, () => hill(176, 28), { slice: [82, 0, 82, 0], over: 0 }),
    'hill-upright': drawing(176, 116, () => hill(176, 104), { slice: [82, 0, 82, 0], over: 0 }),
    lotto: drawing(96, 96, () => at(0, 0, 0.75, lottoBalls())),
    dice: icon('game-die', 96),
    bonanza: icon('collision', 64),
    rewards: icon('sports-medal', 96),
    'club-coin': icon('crown', 64),
  },
});
