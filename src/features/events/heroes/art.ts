import { COLOURS } from '../../../../assets/draw/colours.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { box } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { at, each, lin, path, type Svg } from '../../../../assets/draw/svg.ts';
import { art, drawing } from '../../../../assets/package.ts';
import { bell, run } from '../../../../assets/sounds/instruments.ts';
import { effect } from '../../../../assets/sounds/track.ts';

/** A shield with a castle on it, below a crown. */
const crest = (): Svg =>
  solid(
    [
      { d: 'M36 66h184v78q0 66-92 98-92-32-92-98z', c: COLOURS.gold.slice(0, 3) },
      { d: 'M56 86h144v56q0 50-72 76-72-26-72-76z', c: ['#f0506a', '#b81c3c', '#5c0424'] },
    ],
    { line: 11 },
  ) +
  at(84, 98, 0.68, noto('castle')) +
  at(82, 4, 0.72, noto('crown'));

/** A hall with banners. */
const hall = (): Svg =>
  path(box(0, 0, 700, 560), { fill: lin(['#7a2a6c', '#3a1454', '#1c0834']) }) +
  each(
    5,
    (i) =>
      path(box(20 + i * 145, 0, 80, 240), { fill: lin(i % 2 ? ['#ffd24a', '#b8700c'] : ['#f0405c', '#7c0c34']) }) +
      path(`M${20 + i * 145} 240h80l-40 44z`, { fill: i % 2 ? '#b8700c' : '#7c0c34' }),
  ) +
  path(box(0, 430, 700, 130), { fill: lin(['#5a2a5c', '#280c3c']) });

export default [
  art('GlimHeroes/Widget', { sounds: { coins: effect(0.5, -24, (into) => run(into, [76, 81, 88], 0.06, bell, { length: 0.2 })) } }),
  art('GlimHeroes/FeatureWidget', { pictures: { crest: drawing(256, 256, crest, { over: 14 }) } }),
  art('GlimHeroes/Intro', { pictures: { hall: drawing(700, 560, hall, { over: 0, maxScale: 1.5 }) } }),
  art('glim_heroes_intro', {}),
];
