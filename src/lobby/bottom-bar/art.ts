import { lottoBalls } from '../../../assets/draw/lotto-balls.ts';
import { at, ink, lin, line, path } from '../../../assets/draw/svg.ts';
import { bar } from '../../../assets/draw/ui/surfaces.ts';
import { art, drawing, icon } from '../../../assets/package.ts';
import { hill } from './hill.art.ts';

const disc = 'M48 10a36 36 0 1 1-.1 0z';
/** Three dots: there is more. */
const more = () =>
  [
    ink(disc, 10),
    path(disc, { fill: lin(['#b98cff', '#6a2fe0', '#45149c']) }),
    line('M22 36Q30 19 48 17', '#ffffff', 5, { opacity: 0.55 }),
    ...[30, 48, 66].map((x) => line(`M${x} 47h.01`, '#ffffff', 13)),
  ].join('');

export default art('BottomBar2023', {
  pictures: {
    ground: drawing(24, 88, () => bar(24, 88, {}, 'above'), { slice: [4, 12, 4, 12] }),
    hill: drawing(176, 40, () => hill(176, 28), { slice: [82, 0, 82, 0], over: 0 }),
    'hill-upright': drawing(176, 144, () => hill(176, 132, 42), { slice: [82, 0, 82, 0], over: 0 }),
    lotto: drawing(96, 96, () => at(0, 0, 0.75, lottoBalls())),
    dice: icon('game-die', 96),
    bonanza: icon('collision', 64),
    rewards: icon('sports-medal', 96),
    more: drawing(96, 96, more),
    'club-coin': icon('crown', 64),
  },
});
