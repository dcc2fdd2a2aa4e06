/*
 * Sets a lit house and bare trees between ridges that darken towards the viewer. Mist comes after
 * the house and the near tree but before the fence, so only the railings and the last ridge stay
 * sharp.
 */
import { turn } from '../svg.ts';
import { painted } from './painter.ts';

const dark = '#3c2c58';

/** A crooked house under a big moon, bare trees, and fog at the iron gate. */
export const manor = painted((p) => {
  // The point given is where the bars cross; the arched glass reaches from 18 above it to 16
  // below.
  const pane = (x: number, y: number) =>
    p.lamp(`M${x - 10} ${y + 16}v-22a10 12 0 0 1 20 0v22z`, x, y, 40, '#ffc84a') +
    p.stroke(`M${x} ${y - 18}v34M${x - 10} ${y}h20`, dark, 2.5);
  // Roofs follow the walls to cover their upper edges, and the windows follow the roofs.
  const crooked =
    p.shaded('M-92 10L-104 -150H20L8 -250L84 -262L76 -130L112 -126L100 10z', '#8070a8') +
    p.shaded('M-124 -142Q-70 -180 -52 -244Q-20 -180 34 -146zM-8 -244Q40 -290 30 -372Q66 -300 102 -260zM66 -126L90 -170L128 -120z', dark) +
    pane(-62, -104) +
    pane(-14, -102) +
    pane(46, -214) +
    pane(52, -96) +
    pane(-58, -40) +
    p.flat('M-4 10V-36a20 22 0 0 1 40 0V10z', dark);
  // Three strokes thin from trunk to boughs to twigs. Most twigs begin where a bough ends, so
  // moving a bough means moving its twigs.
  const tree = (distance: number) =>
    p.stroke('M0 0Q16 -90 -6 -170', dark, 26, distance) +
    p.stroke('M-6 -170Q-50 -210 -44 -280M-4 -160Q50 -200 60 -270M4 -110Q60 -120 100 -170M-2 -130Q-60 -140 -92 -190', dark, 12, distance) +
    p.stroke(
      'M-44 -280l-24 -34M-42 -240l30 -50M60 -270l26 -26M52 -236l-24 -62M100 -170l30 -6M-92 -190l-8 -40M72 -140l8 -60',
      dark,
      5,
      distance,
    );
  // Rails are 30 wide at a step of 28 and so overlap. Spikes alternate between tips at -114 and
  // -128.
  return [
    p.heavens(0.17, 0.33, 104, 3),
    p.put(0.2, 0.33, 1, turn(-12, 0, 0, p.prop('bat', 76))),
    p.put(0.78, 0.22, 0.55, p.prop('bat', 76)),
    p.ridge(0.68, 26, '#585488', 0.4),
    p.row(0.7, 620, 0.45, () => tree(0.5), 1),
    p.put(0.83, 0.72, 1, crooked),
    p.ridge(0.75, 14, '#40486c'),
    p.put(0.14, 0.8, 1.1, tree(0)),
    p.mist(0.8, 0.45),
    p.row(
      0.88,
      28,
      1,
      (i) =>
        p.stroke('M-15 -30H15M-15 -76H15', '#20142c', 4) + p.flat(`M-2.5 10V${-96 - (i % 2) * 14}h-5l7.5 -18l7.5 18h-5V10z`, '#20142c'),
    ),
    p.ridge(0.89, 6, '#282040'),
  ];
});
