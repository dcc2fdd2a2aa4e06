import { box } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { songIn } from '../../../assets/faces/song.ts';
import { art, drawing, icon } from '../../../assets/package.ts';
import { worldOf } from '../../bonus/look/world.art.ts';

const sign = (width: number, height: number) => {
  const face = (margin: number, radius: number) => box(margin, margin, width - 2 * margin, height - 2 * margin, radius);
  const [wood, sea] = [
    ['#fff6dc', '#f0d8a0', '#b88a4c'],
    ['#3cc8e8', '#1478c0', '#0a3c78'],
  ] as const;
  return drawing(
    width,
    height,
    () =>
      solid([
        { d: face(8, 26), c: wood, soft: 8 },
        { d: face(22, 18), c: sea, soft: 5 },
      ]),
    { over: 8, maxScale: 1.4 },
  );
};

export default art('BonusBoats', {
  pictures: {
    ...worldOf(447, 'harbour', 'bright noon', { isNear: true }),
    sign: sign(340, 430),
    'wide-sign': sign(640, 270),
    'boat-0': icon('canoe', 210),
    'boat-1': icon('sailboat', 210),
    'boat-2': icon('motor-boat', 210),
  },
  songs: { music: songIn('harbour', 447, 118) },
});
