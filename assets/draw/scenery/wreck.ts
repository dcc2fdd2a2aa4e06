import { darker, lighter } from '../colours.ts';
import { halo } from '../light.ts';
import { box, oval } from '../shapes.ts';
import { at, each, path } from '../svg.ts';
import { painted, type Painter } from './painter.ts';

const weed = (p: Painter, colour: string) =>
  each(5, (i) =>
    p.shaded(
      `M${i * 17 - 40} 8C${i * 17 - 62} -60 ${i * 17 - 12} -90 ${i * 17 - 34} ${-150 - (i % 3) * 34}C${i * 17 + 8} -96 ${i * 17 - 34} -56 ${i * 17 - 20} 8z`,
      i % 2 ? colour : darker(colour, 0.2),
    ),
  );

/** A sunken galleon leans in the sand, its mast still up, with its gold spilt before it. */
export const wreck = painted((p) => {
  const { accent, light, sky } = p.theme;
  const hull =
    p.stroke('M-20 -190L-70 -520', '#6c4430', 20) +
    p.stroke('M-130 -420L20 -450M-118 -330L40 -360', '#6c4430', 11) +
    p.shaded('M-120 -412Q-60 -390 8 -440L30 -366Q-40 -320 -106 -338z', '#d8ccb8', 0.15) +
    p.flat('M-60 -400L-34 -402L-40 -370L-62 -372z', sky[1]) +
    p.shaded('M-250 20Q-260 -110 -230 -170L-150 -176L-140 -120Q0 -100 130 -130L150 -250L220 -262Q240 -120 190 20z', '#8c5434') +
    each(4, (i) => p.stroke(`M-246 ${-20 - i * 34}Q-40 ${10 - i * 34} 206 ${-36 - i * 34}`, '#5c3424', 4)) +
    p.flat('M-90 -20Q-110 -60 -70 -84Q-40 -70 -20 -88Q20 -60 6 -14z', '#140c24') +
    [70, 120].map((x) => p.shaded(box(x - 17, -82, 34, 34, 4), '#c08850') + p.flat(oval(x, -65, 11), '#140c24')).join('') +
    p.lamp(box(162, -226, 34, 30, 4), 180, -210, 80);
  const chest =
    halo(0, -40, 130, '#ffd050', 0.8) +
    p.prop('treasure-chest', 120) +
    each(15, (i) => p.shaded(oval(((i * 41) % 190) - 90, (i % 4) * 6 - 2, 11, 7), '#ffcf3c'));
  const fish = (colour: string) =>
    p.shaded('M-30 0C-14 -20 16 -18 32 0C16 18 -14 20 -30 0L-50 -15L-46 0L-50 15z', colour) + p.flat(oval(17, -3, 3.6), '#ffffff');
  return [
    halo(p.width / 2, 0, p.width * 0.55, '#ffffff', 0.45, p.height * 0.55),
    each(6, (i) => p.put(0.1 + i * 0.17, -0.02, 1, p.beam(-150, 660, 80, 0.3))),
    p.ridge(0.7, 30, '#3c88b0', 0.6),
    p.put(0.3, 0.72, 0.4, weed(p, '#2c8c90')),
    p.ridge(0.78, 20, '#70a8a8', 0.3),
    p.put(0.16, 0.8, 0.88, hull),
    p.ridge(0.85, 14, '#e0c890'),
    p.put(0.84, 0.85, 1, chest),
    p.pair(0.03, 0.92, 1.3, weed(p, '#2ca878')),
    p.put(0.94, 0.86, 1, weed(p, lighter(accent, 0.15))),
    p.put(0.77, 0.88, 0.7, weed(p, '#3cb884')),
    p.put(0.84, 0.3, 1, fish(accent), at(70, 34, 0.7, fish(accent)), at(-60, 50, 0.8, fish('#ffd050'))),
    p.put(0.2, 0.16, 0.8, fish('#ffd050'), at(80, 20, 0.7, fish('#ffd050'))),
    p.strew(50, 0.05, 0.9, () =>
      path(oval(0, 0, 4 + p.chance() ** 3 * 16), {
        fill: light,
        'fill-opacity': 0.12,
        stroke: '#fff',
        'stroke-width': 1.5,
        'stroke-opacity': 0.5,
      }),
    ),
  ];
});
