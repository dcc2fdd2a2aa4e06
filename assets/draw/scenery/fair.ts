/*
 * Builds the wheel, a tent for any cloth colour and a length of rope in local coordinates, then
 * places them with put and row. The returned list runs from sky to foreground, so nearer pieces
 * come later.
 */
import { box, oval, ring, star } from '../shapes.ts';
import { each } from '../svg.ts';
import { painted } from './painter.ts';
import { festive } from './things.ts';

/** A big wheel and striped tents under bunting and strings of bulbs. */
export const fair = painted((p) => {
  const spokes = ring(0, -210, 12, 160);
  // The hub at 0 -210 recurs in the rims, spokes, legs and star, so they must move together.
  const wheel =
    p.stroke(oval(0, -210, 160) + oval(0, -210, 104) + spokes.map(([x, y]) => `M0 -210L${x} ${y}`).join(''), '#fff4f8', 4, 0.2) +
    p.stroke('M-76 10L0 -210L76 10', '#e04878', 12, 0.15) +
    spokes
      .map(([x, y], i) => p.shaded(`M${x - 19} ${y + 8}h38q0 30 -19 30t-19 -30z`, festive[i % 5]!) + p.lamp(oval(x, y, 5), x, y, 24))
      .join('') +
    p.lamp(star(0, -210, 8, 26, 15), 0, -210, 60);
  const tent = (colour: string) =>
    each(7, (i) => {
      // Strips start 28 apart but are 28.5 wide, so no seam shows. At the eaves the step grows to
      // 28 * 1.14 = 31.92, which the 32 wide scallops fill.
      const [x, cloth] = [i * 28 - 98, i % 2 ? '#fffaf0' : colour];
      return (
        p.shaded(box(x, -86, 28.5, 90), cloth) +
        p.shaded(`M0 -186Q${x * 0.4} -120 ${x * 1.14} -90a16 16 0 0 0 32 0Q${(x + 28) * 0.4} -120 0 -186z`, cloth)
      );
    }) +
    p.flat('M0 -72Q-8 -20 -34 4H34Q8 -20 0 -72z', '#401838') +
    p.flat('M-2 -184v-36l34 10l-30 10v16z', '#ffc42e');
  // Follows the rope closely: i = 3 gives 52, and the rope's control point at 104 also brings its
  // middle down to 52.
  const sag = (i: number) => 52 * Math.sin((Math.PI * (i + 0.5)) / 7);
  const string = p.stroke('M0 0Q140 104 280 0', '#50304c', 2);
  return [
    p.heavens(0.84, 0.34, 44, 3),
    p.ridge(0.7, 16, '#58a860', 0.5),
    p.put(0.15, 0.75, 1, wheel),
    p.row(0.73, 330, 0.55, () => tent(p.pick(festive)), 0.4),
    p.ridge(0.76, 5, '#58b048'),
    p.put(0.84, 0.8, 1.1, tent('#f0384c')),
    p.ridge(0.85, 6, '#d8a868'),
    p.row(0.1, 280, 1, () => string + each(7, (i) => p.shaded(`M${i * 40 + 5} ${sag(i) - 3}h30l-15 36z`, festive[i % 5]!))),
    p.row(0.19, 280, 1.3, () => string + each(7, (i) => p.lamp(oval(i * 40 + 20, sag(i) + 4, 4.5), i * 40 + 20, sag(i) + 4, 20))),
    p.put(0.79, 0.5, 1, p.prop('balloon', 84)),
    p.put(0.21, 0.86, 1, p.prop('balloon', 100)),
  ];
});
