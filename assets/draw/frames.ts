/** The frames round the reels. Their box is that of the reels; they stand round it, about 22 wide, and stretch a little between their corners. */

import { darker, FRAME, INK, lighter, type Metal, mix } from './colours.ts';
import { bevel, blur, glint, shadow } from './light.ts';
import { random } from './random.ts';
import { box, oval, type Point, poly, star } from './shapes.ts';
import { solid } from './solid.ts';
import { at, each, group, ink, lin, line, path, rad, round2 as n, type Svg, turn } from './svg.ts';
import type { Theme } from './theme.ts';

/** Between the reels of a lying and an upright screen. */
export const frameSize = [720, 420] as const;
const [width, height] = frameSize;

const ring = (out: number, corner: number) => box(-out, -out, width + 2 * out, height + 2 * out, corner);
/** The middle of the band. */
const rim = 14;

/** The band itself, its details, and the dark ground of the reels. */
const band = ({ frame, near }: Theme, fill: string, corner: number, ...details: readonly Svg[]): Svg =>
  ink(ring(23, corner), 10, { filter: shadow(12, 14, 0.65) }) +
  path(ring(23, corner), { fill, filter: bevel(4, frame[3]) }) +
  details.join('') +
  ink(ring(6, 12)) +
  path(ring(2, 9), { fill: darker(near, 0.45) });

/** Something drawn round 0, 0 for the upper left corner, mirrored into all four. */
const corners = (part: Svg): Svg =>
  [1, -1]
    .flatMap((x) =>
      [1, -1].map((y) =>
        group({ transform: `translate(${x > 0 ? -rim : width + rim} ${y > 0 ? -rim : height + rim}) scale(${x} ${y})` }, part),
      ),
    )
    .join('');

/** Something drawn round 0, 0 for the upper side, about every `apart` units on all four. */
function along(apart: number, draw: (i: number, step: number) => Svg): Svg {
  const sides: readonly (readonly [Point, degrees: number, length: number])[] = [
    [[0, -rim], 0, width],
    [[width + rim, 0], 90, height],
    [[width, height + rim], 180, width],
    [[-rim, height], 270, height],
  ];
  let drawn = 0;
  return sides
    .map(([[x, y], degrees, length]) => {
      const count = Math.round(length / apart);
      const step = length / count;
      return group(
        { transform: `translate(${x} ${y}) rotate(${degrees})` },
        each(count, (i) => at((i + 0.5) * step, 0, 1, draw(drawn++, step))),
      );
    })
    .join('');
}

const stud = (r: number, [light, full, , deep]: Metal): Svg =>
  path(oval(0, 0, r), { fill: rad([light, full, deep], [0.35, 0.3, 0.8]), stroke: darker(deep, 0.4), 'stroke-width': 1.2 });
const jewel = (d: string, colour: string): Svg =>
  solid([{ d, c: [lighter(colour, 0.6), colour, darker(colour, 0.45)], round: true, soft: 2 }], { line: 6, drop: false });
const iron: Metal = ['#f0f4ff', '#a8b0c8', '#6c7490', '#343a54', '#c0c8dc'];

/** Its lamps are lit by the scene. */
const bulbs = (theme: Theme): Svg =>
  band(theme, lin(theme.frame, [0, 0, 0.2, 1]), 28, line(ring(7, 14), theme.frame[3], 3, { opacity: 0.7 }));

function timber(theme: Theme): Svg {
  const [light, full, dark, deep] = theme.frame;
  const chance = random(theme.seed);
  const grain = (_: number, step: number) =>
    each(3, (i) => {
      const y = i * 5 - 6 + chance() * 2;
      return line(
        `M${n(-step * chance() * 0.5)} ${n(y)}q${n(step * 0.25)} ${n(chance() * 4 - 2)} ${n(step * 0.5)} 0`,
        i % 2 ? light : deep,
        1.3,
        { opacity: 0.5 },
      );
    });
  const joint = (_: number, step: number) =>
    line(`M${n(step / 2)} -9v18`, deep, 2.5) + at(step / 2 - 9, -1, 1, stud(3, iron)) + at(9 - step / 2, -1, 1, stud(3, iron));
  const rope = each(4, (i) => {
    const d = `M${i * 8 - 12} -22v44`;
    return line(d, INK, 11) + line(d, '#f4d898', 6.5) + line(d, '#b88a44', 6.5, { 'stroke-dasharray': '2 5', 'stroke-linecap': 'butt' });
  });
  return (
    band(theme, lin([full, dark, full, dark], [0, 0, 0.3, 1]), 10, along(46, grain), along(180, joint)) +
    corners(turn(-45, 0, 0, group({ transform: 'rotate(90)' }, at(0, 0, 0.92, rope))))
  );
}

function stone(theme: Theme): Svg {
  const [light, full, dark, deep] = theme.frame;
  const chance = random(theme.seed);
  const block = (i: number, step: number) =>
    path(box(1.5 - step / 2, -10, step - 3, 19, 4), {
      fill: lin([light, mix(full, dark, chance() * 0.7), dark]),
      stroke: deep,
      'stroke-width': 1.5,
    }) + line(i % 2 ? 'M-14 4v-8h9v5h5v-5h9v8h5' : 'M-5 0l5 -5l5 5l-5 5z', deep, 1.8, { opacity: 0.65 });
  const carved = (d: string) => solid([{ d, c: [light, full, dark], soft: 3 }], { line: 7, drop: false });
  return (
    band(theme, deep, 8, along(62, block)) +
    corners(carved(box(-17, -17, 36, 36, 5)) + jewel(oval(1, 1, 8), theme.accent)) +
    at(width / 2, -rim, 1, carved('M-28 -13H28L19 18H-19z'), jewel('M0 -8L12 2L0 13L-12 2z', theme.accent))
  );
}

function lacquer(theme: Theme): Svg {
  const tones = theme.night > 0.45 ? ['#54304c', '#241028', '#140418'] : ['#ff5a4a', '#c8142c', '#78061e'];
  const fret = 'M44 -5H-5V44M34 4H22V-12H8V8H-12V22H4V34';
  return (
    band(
      theme,
      lin(tones, [0, 0, 0.2, 1]),
      12,
      line(ring(20, 10), lin(FRAME), 2.5),
      line(ring(8, 8), lin(FRAME), 2.5),
      along(90, () => path(star(0, 0, 4, 5.5, 2.4), { fill: FRAME[1] })),
    ) + corners(line(fret, INK, 9) + line(fret, lin(FRAME.slice(0, 3)), 4.5))
  );
}

function neon(theme: Theme): Svg {
  const tube = (d: string, colour: string) =>
    line(d, colour, 12, { filter: blur(6, 0.06), opacity: 0.95 }) + line(d, colour, 5.5) + line(d, lighter(colour, 0.85), 2.2);
  return band(theme, lin(['#30205c', '#140a30']), 32) + tube(ring(20, 29), theme.accent) + tube(ring(9, 18), theme.glow);
}

function crystal(theme: Theme): Svg {
  const glass = mix(theme.glow, theme.frame[2], 0.45);
  const facet = (i: number, step: number) => {
    const half = step / 2;
    const triangle = (side: number, fill: string, opacity: number) =>
      path(
        poly([
          [-half, -9 * side],
          [half, -9 * side],
          [0, 9 * side],
        ]),
        { fill, opacity },
      );
    return triangle(1, '#ffffff', 0.3 + (i % 3) * 0.22) + at(half, 0, 1, triangle(-1, i % 2 ? glass : theme.frame[3], 0.5));
  };
  return (
    band(theme, lin(theme.frame, [0, 0, 0.2, 1]), 6, along(34, facet), line(ring(22, 6), '#ffffff', 1.5, { opacity: 0.8 })) +
    corners(
      jewel(star(0, 0, 4, 28, 15), glass) + path('M0 -24L10 -10L0 0L-24 0L-10 -10z', { fill: '#fff', opacity: 0.5 }) + glint(-7, -8, 17),
    )
  );
}

function icing(theme: Theme): Svg {
  const chance = random(theme.seed);
  const dough = theme.panel[0];
  const sprinkle = () =>
    turn(
      chance() * 180,
      0,
      2,
      path(box(-4, 0.5, 8, 3, 1.5), { fill: ['#ffe45a', '#5ae0ff', '#ffffff', '#7af08a', '#ff4a8c'][Math.floor(chance() * 5)] }),
    );
  const scallops = (r: number, fill: string) => along(21, () => path(oval(0, -10, r, r * 0.75), { fill }));
  const swirl = solid([{ d: star(0, 0, 9, 22, 17), c: ['#ffffff', '#fff0f6', '#f0c0d8'], round: true, soft: 3 }], { line: 7, drop: false });
  return (
    scallops(15, INK) +
    band(theme, lin([lighter(dough, 0.62), lighter(dough, 0.35)]), 22) +
    scallops(11.5, lin(['#ffffff', '#ffe8f2'])) +
    along(15, sprinkle) +
    corners(swirl + jewel(oval(0, 0, 9), '#f2244a'))
  );
}

function brass(theme: Theme): Svg {
  const { frame } = theme;
  const plate = (_: number, step: number) =>
    line(`M${n(step / 2)} -9v18`, frame[3], 2.5) +
    line(`M${n(step / 2 + 2)} -9v18`, frame[0], 1) +
    each(4, (i) => at((i - 1.5) * step * 0.25, -1, 1, stud(3.6, frame)));
  const cog = (r: number, metal: Metal) =>
    solid(
      [
        { d: oval(0, 0, r * 0.8), c: metal.slice(0, 3), soft: 2 },
        ...[0, 45, 90, 135].map((degrees) => ({
          d: box(-r, -r * 0.2, 2 * r, r * 0.4, 2),
          transform: `rotate(${degrees})`,
          c: metal.slice(1, 3),
          soft: 1,
        })),
      ],
      { line: 6, drop: false },
    ) +
    path(oval(0, 0, r * 0.56), { fill: lin(metal.slice(0, 3)), stroke: metal[3], 'stroke-width': 2 }) +
    stud(r * 0.24, iron);
  return band(theme, lin(frame, [0, 0, 0.2, 1]), 14, along(120, plate)) + corners(at(30, -3, 1, cog(14, iron)) + cog(25, frame));
}

function vine(theme: Theme): Svg {
  const chance = random(theme.seed);
  const stems = (colour: string, thick: number, side: number) =>
    along(60, (_, step) => line(`M${n(-step / 2)} 0q${n(step / 4)} ${-11 * side} ${n(step / 2)} 0t${n(step / 2)} 0`, colour, thick));
  const leaf = (i: number) =>
    turn(
      (i % 2 ? -28 : -150) + chance() * 24,
      0,
      0,
      path('M0 0C5 -10 17 -10 25 0C17 9 5 9 0 0z', {
        fill: lin(['#b0f060', i % 3 ? '#38b038' : '#1c8c48']),
        stroke: INK,
        'stroke-width': 2.4,
      }),
      line('M3 0H18', '#14682c', 1.2),
    );
  const { accent } = theme;
  const petals = [0, 72, 144, 216, 288].map((degrees) => ({
    d: oval(0, -13, 10, 12),
    transform: `rotate(${degrees})`,
    c: [lighter(accent, 0.25), lighter(accent, 0.7)],
    soft: 2,
    seam: 2,
  }));
  return (
    band(theme, lin(['#2c6c2c', '#143c24']), 22) +
    stems(INK, 11, 1) +
    stems('#a8703a', 6.5, 1) +
    stems(INK, 10, -1) +
    stems('#58c040', 5.5, -1) +
    along(36, leaf) +
    corners(solid(petals, { line: 6, drop: false }) + stud(7, FRAME))
  );
}

/** `metal` edges the machine's panels, plates and tile, too. */
export const frames = {
  bulbs: { draw: bulbs, metal: FRAME },
  timber: { draw: timber, metal: ['#ffe0a8', '#dc9c54', '#a8622c', '#542810', '#e8b070'] },
  stone: { draw: stone, metal: ['#f8f0e0', '#ccc0b4', '#90849c', '#463c5c', '#dcd0c4'] },
  lacquer: { draw: lacquer, metal: ['#fff0a8', '#ffc030', '#e04420', '#700c18', '#ffcc50'] },
  neon: { draw: neon, metal: ['#ffffff', '#7af4ff', '#c060ff', '#5018a0', '#ff8ae8'] },
  crystal: { draw: crystal, metal: ['#ffffff', '#cdeeff', '#7fb4ea', '#38569c', '#e2f6ff'] },
  icing: { draw: icing, metal: ['#ffffff', '#ffd4ec', '#ff8cc4', '#b83888', '#ffe4f4'] },
  brass: { draw: brass, metal: ['#fff0c0', '#eab454', '#b87028', '#5c2c0e', '#f4c870'] },
  vine: { draw: vine, metal: ['#f0ffb8', '#9cdc50', '#3c9c34', '#144820', '#c0ec70'] },
} as const satisfies Record<string, { draw: (theme: Theme) => Svg; metal: Metal }>;
export type FrameStyle = keyof typeof frames;
