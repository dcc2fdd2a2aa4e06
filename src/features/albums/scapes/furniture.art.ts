/*
 * Draws the furniture, the three rooms, the roof and the key as strings of SVG. For furniture,
 * `drawItem` looks up a function by name and hands it the colours of one finish. That function
 * builds the piece from solid shapes, then adds extras through `trim` and `from`, which give an
 * empty string when the finish is too low. The rooms share one set of measures for wall and floor,
 * and leave their windows open for a view behind them. Everything is joined with plus signs, so
 * the order of the terms is the order of painting, and what comes later covers what came before.
 */
import { darker, FRAME, INK, lighter, type Tones } from '../../../../assets/draw/colours.ts';
import { glint, halo } from '../../../../assets/draw/light.ts';
import { flatNoto, noto } from '../../../../assets/draw/noto.ts';
import { box, oval, poly, star } from '../../../../assets/draw/shapes.ts';
import { type Piece, solid } from '../../../../assets/draw/solid.ts';
import { at, each, lin, line, path, type Svg, turn, within } from '../../../../assets/draw/svg.ts';
import type { Finish } from './theme.ts';

/** What a piece is made of. The finer it gets, the richer its wood and cloth, and the more there is on it. */
interface Stuff {
  /**
   * Like the other tones, these run from light over middle to dark. Some pieces pass on single
   * entries, so the order matters.
   */
  readonly wood: Tones;
  readonly cloth: Tones;
  readonly metal: Tones;
  /**
   * Kept beside the colours so that `trim`, `from` and the pieces can decide by it without a
   * second argument.
   */
  readonly finish: Finish;
}
/**
 * Shared by the metal of finish 3, the picture frames, the ridge of the roof and the key, so a
 * change here shows in all of them.
 */
const gold: Tones = ['#fff2a0', '#ffc02c', '#b46408'];
/**
 * The finish itself is left out, since `drawItem` adds it from the same number that it uses to
 * look up the entry.
 */
const stuffs: Readonly<Record<Finish, Omit<Stuff, 'finish'>>> = {
  1: { wood: ['#d8a878', '#a06c40', '#603c20'], cloth: ['#d0d4cc', '#98a4a0', '#5c6c70'], metal: ['#c8ccd4', '#808894', '#444c5c'] },
  2: { wood: ['#f0a45c', '#b4602c', '#6a2c14'], cloth: ['#6ce0dc', '#169cac', '#0c5474'], metal: ['#f4f8ff', '#a4b8d8', '#54688c'] },
  3: { wood: ['#b0485c', '#74183c', '#400824'], cloth: ['#ff8ab0', '#e0245c', '#840834'], metal: gold },
};

/**
 * These are the defaults for outline and softness. A piece in the list can bring its own `soft`,
 * as the sofa's back does with 8.
 */
const made = (pieces: readonly Piece[]): Svg => solid(pieces, { line: 9, soft: 4 });
/**
 * Strokes the same path twice: first in ink, 4 wider, then in colour. That leaves a dark rim of 2
 * on either side, so with the usual width of 5 the ink is 9 wide. Finish 1 gets nothing, finish 2
 * its metal, and finish 3 the first four entries of `FRAME`.
 */
const trim = (d: string, { finish, metal }: Stuff, width = 5): Svg =>
  finish === 1 ? '' : line(d, INK, width + 4) + line(d, lin(finish === 3 ? FRAME.slice(0, 4) : metal), width);
/** Only on what is as fine as that. */
const from = (least: Finish, { finish }: Stuff, ...parts: readonly Svg[]): Svg => (finish >= least ? parts.join('') : '');
/**
 * `size` is in the units of the piece, counted against a symbol of 256: a size of 64 gives a scale
 * of 0.25.
 */
const prop = (name: string, x: number, y: number, size: number): Svg => at(x, y, size / 256, noto(name));
/**
 * A constant of this name lets pieces write just `seam` in their object. Pieces without it leave
 * the seam out.
 */
const seam = 5;

/**
 * A little flatter than wide: size 64 gives 64 by about 55. It turns around the middle of the full
 * square, slightly below its own middle, so changing the angle also shifts it a little.
 */
const cushion = (x: number, y: number, size: number, c: Tones, degrees = 0): Svg =>
  turn(degrees, x + size / 2, y + size / 2, made([{ d: box(x, y, size, size * 0.86, size * 0.28), c }]));

/**
 * Pieces are listed from back to front: legs and back first, then seat cushions, base and arms,
 * which hide the edges behind them. The seat cushions use the cloth one step lighter, so that they
 * stand out from the back. The six studs are 43 apart and alternate between heights 76 and 98.
 */
const sofa = (s: Stuff): Svg => {
  // The gold or metal trim further down follows this outline a few units inside it. If the back
  // changes, that path has to change too.
  const back = 'M48 130Q44 34 112 40Q214 8 318 40Q386 34 382 130V176H48z';
  return (
    made([
      { d: 'M62 200h24l-8 34H64zM344 200h24l-2 34h-14z', c: s.wood },
      { d: back, c: s.cloth, soft: 8, seam },
      { d: box(54, 128, 162, 60, 20), c: [lighter(s.cloth[0], 0.3), s.cloth[0], s.cloth[1]], soft: 6, seam },
      { d: box(214, 128, 162, 60, 20), c: [lighter(s.cloth[0], 0.3), s.cloth[0], s.cloth[1]], soft: 6, seam },
      { d: box(44, 178, 342, 36, 12), c: s.cloth, soft: 6, seam },
      { d: box(14, 96, 62, 118, 28), c: s.cloth, soft: 8, seam },
      { d: box(354, 96, 62, 118, 28), c: s.cloth, soft: 8, seam },
    ]) +
    from(
      2,
      s,
      each(6, (i) => path(oval(108 + i * 43, 76 + (i % 2) * 22, 5), { fill: s.metal[1], stroke: INK, 'stroke-width': 2.5 })),
    ) +
    trim('M50 126Q46 38 112 42Q214 10 318 42Q384 38 380 126', s) +
    from(2, s, cushion(74, 92, 64, ['#fff2b0', '#ffb83c', '#c86410'], -12)) +
    from(3, s, cushion(296, 90, 66, ['#c8f0ff', '#48a4f0', '#1c4ca4'], 12), trim('M50 208H380', s, 6), glint(352, 54, 20))
  );
};

const fireplace = (s: Stuff): Svg => {
  // Stone is not among the materials of `stuffs`, so its tones are chosen here by finish.
  const stone: Tones =
    s.finish === 1
      ? ['#c8bcb0', '#948478', '#584a48']
      : s.finish === 2
        ? ['#fff8ec', '#d8ccc4', '#8c7c84']
        : ['#f8fcff', '#b8d8e4', '#5c88a0'];
  // Used three times: as the dark opening, as the clip for the fire and as the path of the trim.
  // One string keeps the three aligned.
  const hearth = 'M84 344V210Q84 150 150 150Q216 150 216 210V344z';
  // Stands with its foot at 330 and its tip 1.6 times `size` higher. The largest, with 84, ends at
  // about 196, still below the top of the opening at 150. The tip lies 4 to the right, so that the
  // flame leans.
  const flame = (x: number, size: number, colour: string) =>
    path(
      `M${x} 330Q${x - size * 0.7} 300 ${x - size * 0.2} ${330 - size * 0.9}Q${x} ${330 - size * 1.2} ${x + 4} ${330 - size * 1.6}Q${x + size * 0.9} ${330 - size * 0.7} ${x} 330z`,
      { fill: colour },
    );
  // Inside the hearth the glow comes first, then the outer flames, the large one, its pale core
  // and last the logs, which cover the foot of the fire. The first candle asks for finish 1 and so
  // is there in each finish, while clock and second candle begin with finish 2.
  return (
    made([
      { d: 'M62 0H238L250 104H50z', c: stone, soft: 6 },
      { d: box(26, 118, 248, 228), c: stone, soft: 6, seam },
      { d: box(10, 96, 280, 32, 8), c: s.wood, soft: 5, seam },
      { d: box(4, 328, 292, 20, 5), c: stone, soft: 4, seam },
    ]) +
    path(hearth, { fill: lin(['#2c1018', '#5c1c14']), stroke: INK, 'stroke-width': 6 }) +
    within(
      hearth,
      halo(150, 310, 96, '#ff9a2c', 0.95),
      flame(126, 62, '#ff7a1c'),
      flame(174, 56, '#ff7a1c'),
      flame(150, 84, '#ffa028'),
      flame(150, 48, '#fff0a0'),
      turn(-8, 150, 330, path(box(100, 318, 100, 16, 8), { fill: '#6c381c' })),
      turn(9, 150, 330, path(box(104, 322, 96, 14, 7), { fill: '#8c4c24' })),
    ) +
    trim(hearth, s, 6) +
    from(1, s, prop('candle', 26, 34, 66)) +
    from(2, s, prop('mantelpiece-clock', 112, 22, 78), prop('candle', 208, 34, 66)) +
    from(
      3,
      s,
      trim('M62 4H238L249 92', s),
      path(star(150, 132, 5, 12, 5), { fill: '#ffd84a', stroke: INK, 'stroke-width': 3 }),
      glint(236, 124, 18),
    )
  );
};

const rug = (s: Stuff): Svg => {
  // The other ovals are centred within a few units of this one. The shadow lies 6 lower, so that
  // it peeks out below the front edge.
  const edge = oval(350, 70, 338, 62);
  // The 18 beads are 20 degrees apart, since i / 9 of pi makes a full turn at 18. Bead 0 is at x
  // 642 and bead 9 opposite at x 58. Their ring of 292 by 49 runs between the edge of the inner
  // cloth, at 312, and the line at 272.
  return (
    path(oval(350, 76, 342, 63), { fill: INK, opacity: 0.45 }) +
    path(edge, { fill: s.cloth[2], stroke: INK, 'stroke-width': 6 }) +
    path(oval(350, 69, 312, 54), { fill: lin([s.cloth[0], s.cloth[1]]) }) +
    line(oval(350, 69, 272, 45), s.finish === 3 ? '#ffe07a' : lighter(s.cloth[0], 0.5), 5) +
    from(
      2,
      s,
      each(18, (i) =>
        path(oval(350 + 292 * Math.cos((i / 9) * Math.PI), 69 + 49 * Math.sin((i / 9) * Math.PI), 7, 4), { fill: '#fff4c8' }),
      ),
    ) +
    from(2, s, path(oval(350, 69, 190, 30), { fill: s.cloth[2], opacity: 0.55 })) +
    from(
      3,
      s,
      path('M350 44Q420 46 452 69Q420 92 350 94Q280 92 248 69Q280 46 350 44z', { fill: lin(['#ffe88a', '#f0a020']) }),
      path(oval(350, 69, 44, 14), { fill: s.cloth[1] }),
    )
  );
};

const lamp = (s: Stuff): Svg => {
  // The lower edge bulges to about 140, deep enough to hide the top of the pole, which begins at
  // 120. The shade must therefore stay after the pole in the list.
  const shade = 'M40 30H110L142 130Q75 150 8 130z';
  // The glow goes first so that it shines from behind the lamp. From finish 2 on, nine threads
  // hang from the rim, 15 apart from x 15 to 135. The sine lowers the middle one by 7, so that the
  // fringe follows the bulge of the shade.
  return (
    halo(75, 108, 120, '#ffe49a', 0.75) +
    made([
      { d: box(69, 120, 12, 236, 5), c: s.metal },
      { d: 'M30 374Q32 350 75 348Q118 350 120 374z', c: s.metal, seam },
      {
        d: shade,
        c: s.finish === 1 ? ['#fffae8', '#ecd4a8', '#b08858'] : [lighter(s.cloth[0], 0.5), s.cloth[0], s.cloth[1]],
        soft: 7,
        seam,
      },
    ]) +
    from(
      2,
      s,
      trim('M9 130Q75 150 141 130', s),
      trim('M40 32H110', s),
      each(9, (i) => line(`M${15 + i * 15} ${138 + 7 * Math.sin((i / 8) * Math.PI)}v16`, s.metal[1], 3.5)),
    ) +
    from(
      3,
      s,
      path(oval(75, 240, 15), { fill: '#ffc02c', stroke: INK, 'stroke-width': 5 }),
      path(oval(75, 190, 10), { fill: '#ffc02c', stroke: INK, 'stroke-width': 5 }),
      glint(114, 56, 18),
    )
  );
};

const piano = (s: Stuff): Svg => {
  // Finish 2 is a white piano instead of the wood that the other furniture has in that finish.
  // Finishes 1 and 3 keep their wood.
  const body: Tones = s.finish === 2 ? ['#ffffff', '#d8e0f0', '#8090b4'] : s.wood;
  // The 21 lines between the white keys are 14.8 apart, and a black key 8 wide is centred on a
  // line. Leaving out i % 7 of 2 and 6 makes the groups of two and three: 0 and 1, then 3, 4 and
  // 5, then 7 and 8. Spacing and start are written in both loops and have to change together.
  return (
    made([
      { d: 'M44 226h20l-3 74H48zM322 226h20l-4 74h-13z', c: body },
      { d: 'M36 150Q60 92 130 96Q210 100 236 70Q300 30 352 96V170H36z', c: body, soft: 7, seam },
      { d: 'M52 110L150 4Q300 -2 350 78L332 92Q250 50 180 92z', c: [lighter(body[0], 0.15), body[0], body[1]], soft: 6, seam },
      { d: box(20, 160, 348, 64, 12), c: body, soft: 6, seam },
    ]) +
    path(box(38, 172, 312, 32, 4), { fill: '#fffdf4', stroke: INK, 'stroke-width': 4 }) +
    each(21, (i) => line(`M${52 + i * 14.8} 172v32`, '#9c8ca0', 1.5)) +
    each(20, (i) => (i % 7 === 2 || i % 7 === 6 ? '' : path(box(48 + i * 14.8, 172, 8, 19, 2), { fill: '#241030' }))) +
    trim('M22 222H366', s) +
    from(2, s, at(252, 102, 0.34, noto('musical-score'))) +
    from(3, s, trim('M52 110L150 6Q300 0 350 78', s), prop('rose', 148, 88, 68), prop('candle', 58, 84, 72), glint(318, 50, 22))
  );
};

/**
 * Pillows come after the whole bed, so they lie over the blanket's upper edge. In finish 3 the
 * seven stars are 61 apart, and the sine lifts them from 232 at the sides to 222 in the middle,
 * along the curve of the blanket. The teddy bear follows the pillows and so sits in front of them.
 */
const bed = (s: Stuff): Svg =>
  made([
    { d: 'M60 60Q70 6 150 18Q260 -22 370 18Q450 6 460 60V200H60z', c: s.wood, soft: 8 },
    { d: 'M92 80Q104 44 164 52Q260 20 356 52Q416 44 428 80V180H92z', c: s.cloth, soft: 7, seam },
    { d: box(40, 150, 440, 96, 26), c: ['#ffffff', '#ece8f4', '#a8a0c0'], soft: 7, seam },
    { d: 'M28 196Q260 160 492 196V262H28z', c: s.cloth, soft: 8, seam },
    { d: box(20, 244, 480, 40, 10), c: s.wood, soft: 5, seam },
    { d: 'M34 282h26v16H34zM460 282h26v16h-26z', c: s.wood, seam },
  ]) +
  cushion(112, 112, 108, ['#ffffff', '#f4ecfa', '#b8acd0'], -3) +
  cushion(300, 112, 108, ['#ffffff', '#f4ecfa', '#b8acd0'], 3) +
  trim('M62 64Q72 10 150 22Q260 -18 370 22Q448 10 458 64', s, 6) +
  from(2, s, cushion(220, 124, 82, ['#ffe8a0', '#f4a83c', '#b45c10']), line('M32 212Q260 178 488 212', '#ffffff', 5, { opacity: 0.7 })) +
  from(
    3,
    s,
    each(7, (i) => path(star(78 + i * 61, 232 - 10 * Math.sin((i / 6) * Math.PI), 5, 13, 6), { fill: '#ffe07a' })),
    prop('teddy-bear', 330, 92, 92),
    trim('M22 264H498', s),
    glint(430, 40, 24),
  );

const wardrobe = (s: Stuff): Svg => {
  // Gives the outline of a door from its left edge, for the door itself and again for its trim in
  // finish 3, so the two can't drift apart.
  const door = (x: number) => box(x, 76, 98, 262, 12);
  // The doors cover 34 to 132 and 138 to 236, which leaves 14 of the cabinet on either side. The
  // knobs at 124 and 146 are each 8 from the inner edge of their door, so they have to move with
  // it. From finish 2 on, each door has a mirror 70 wide, set in by 14 on both sides.
  return (
    made([
      { d: 'M36 372h26v32H40zM208 372h26l-4 32h-18z', c: s.wood },
      { d: 'M24 50Q135 -30 246 50V64H24z', c: s.wood, soft: 6, seam },
      { d: box(20, 54, 230, 326, 12), c: s.wood, soft: 7, seam },
      { d: door(34), c: [s.wood[0], s.wood[0], s.wood[1]], soft: 5, seam },
      { d: door(138), c: [s.wood[0], s.wood[0], s.wood[1]], soft: 5, seam },
    ]) +
    from(
      2,
      s,
      ...[34, 138].map(
        (x) =>
          path(box(x + 14, 92, 70, 130, 34), { fill: lin(['#e8faff', '#8cc8e4', '#c8f0ff']), stroke: INK, 'stroke-width': 5 }) +
          line(`M${x + 28} 186L${x + 66} 118`, '#ffffff', 8, { opacity: 0.7 }),
      ),
    ) +
    [124, 146].map((x) => path(oval(x, 244, 7), { fill: s.metal[1], stroke: INK, 'stroke-width': 4 })).join('') +
    trim('M24 56Q135 -24 246 56', s, 6) +
    from(3, s, trim(door(34), s, 4), trim(door(138), s, 4), prop('crown', 100, -2, 70), glint(224, 84, 20))
  );
};

const chandelier = (s: Stuff): Svg => {
  // These are the x positions of the candles. Each set mirrors around 150, where the rod hangs, as
  // 40 and 260 do. Arms and candles both read the list, so a candle added here gets its arm.
  const arms = s.finish === 1 ? [90, 210] : s.finish === 2 ? [60, 120, 180, 240] : [40, 86, 150, 214, 260];
  // On a long rod, since the signs of the room are above it.
  return at(
    0,
    130,
    1,
    halo(150, 96, 102, '#fff0b0', 0.8) +
      line('M150 -130V70', INK, 12) +
      line('M150 -130V70', s.metal[1], 6) +
      arms
        .map((x) => line(`M150 140Q${(x + 150) / 2} 170 ${x} 118`, INK, 13) + line(`M150 140Q${(x + 150) / 2} 170 ${x} 118`, s.metal[1], 7))
        .join('') +
      made([{ d: 'M132 62H168L178 130Q150 160 122 130z', c: s.metal, soft: 5 }]) +
      arms
        .map(
          (x) =>
            path(box(x - 7, 86, 14, 34, 4), { fill: '#fffaf0', stroke: INK, 'stroke-width': 4 }) +
            halo(x, 72, 34, '#ffd860', 0.9) +
            path(`M${x} 88q-10 -10 0 -26q10 16 0 26z`, { fill: '#fff4a0' }),
        )
        .join('') +
      from(
        2,
        s,
        each(9, (i) =>
          path(`M${62 + i * 22} ${136 + 18 * Math.sin((i / 8) * Math.PI)}l6 12l-6 16l-6 -16z`, {
            fill: '#c8f4ff',
            stroke: INK,
            'stroke-width': 2.5,
          }),
        ),
      ) +
      from(
        3,
        s,
        path('M150 152l15 20l-15 26l-15 -26z', { fill: lin(['#ffc8e0', '#e8246c']), stroke: INK, 'stroke-width': 4 }),
        glint(196, 92, 22),
      ),
  );
};

const mirror = (s: Stuff): Svg => {
  // Serves as the pane and as the clip that keeps the two slanting reflections inside it.
  const glass = oval(100, 124, 72, 108);
  // Only finish 1 has a wooden frame, the others have metal. The 14 pearls make one full turn on
  // an oval of 82 by 115, halfway between the glass at 72 by 108 and the frame at 92 by 122. If
  // either of those is resized, the pearls leave the middle of the rim.
  return (
    made([
      { d: 'M36 214L22 340H44L62 220zM164 214L178 340H156L138 220z', c: s.wood },
      { d: oval(100, 124, 92, 122), c: s.finish === 1 ? s.wood : s.metal, soft: 7, seam },
      { d: box(26, 282, 148, 24, 8), c: s.wood, seam },
    ]) +
    path(glass, { fill: lin(['#f4feff', '#9cd4ec', '#d8f6ff']), stroke: INK, 'stroke-width': 6 }) +
    within(glass, line('M44 190L150 60M70 216L172 92', '#ffffff', 14, { opacity: 0.65 })) +
    from(
      2,
      s,
      each(14, (i) =>
        path(oval(100 + 82 * Math.cos((i / 7) * Math.PI), 124 + 115 * Math.sin((i / 7) * Math.PI), 5), {
          fill: '#fff8d0',
          stroke: INK,
          'stroke-width': 2,
        }),
      ),
    ) +
    from(3, s, prop('rose', 66, -22, 70), prop('bouquet', 120, 232, 74), glint(160, 50, 22))
  );
};

/**
 * Built like the sofa, with arms last so that they overlap seat and base. The five studs alternate
 * between heights 66 and 92. The cat of finish 3 is drawn after the cushion and covers much of it.
 */
const armchair = (s: Stuff): Svg =>
  made([
    { d: 'M46 218h22l-6 28H50zM172 218h22l-4 28h-12z', c: s.wood },
    { d: 'M44 150Q30 20 120 16Q210 20 196 150V190H44z', c: s.cloth, soft: 9, seam },
    { d: box(56, 142, 128, 48, 18), c: [lighter(s.cloth[0], 0.3), s.cloth[0], s.cloth[1]], soft: 6, seam },
    { d: box(40, 182, 160, 42, 12), c: s.cloth, soft: 6, seam },
    { d: box(14, 112, 50, 112, 24), c: s.cloth, soft: 7, seam },
    { d: box(176, 112, 50, 112, 24), c: s.cloth, soft: 7, seam },
  ]) +
  from(
    2,
    s,
    each(5, (i) => path(oval(80 + i * 20, 66 + (i % 2) * 26, 5), { fill: s.metal[1], stroke: INK, 'stroke-width': 2.5 })),
  ) +
  trim('M46 146Q32 24 120 20Q208 24 194 146', s) +
  from(2, s, cushion(88, 104, 62, ['#fff2b0', '#ffb83c', '#c86410'], 8)) +
  from(3, s, prop('cat', 74, 66, 92), trim('M42 218H198', s), glint(180, 44, 20));

/**
 * Needs nothing but the finish, and has its own tones because `stuffs` knows no stone.
 */
const stoneOf = ({ finish }: Stuff): Tones =>
  finish === 1 ? ['#d0ccc8', '#9c9490', '#5c5460'] : finish === 2 ? ['#ffffff', '#d4dcec', '#8090b0'] : ['#fff4e4', '#f4c8b0', '#a86c70'];

const fountain = (s: Stuff): Svg => {
  const stone = stoneOf(s);
  // The basin and the bowl above it share this surface, given by its middle and its two radii.
  const water = (x: number, y: number, rx: number, ry: number) =>
    path(oval(x, y, rx, ry), { fill: lin(['#b8f8ff', '#2ca8e0']), stroke: INK, 'stroke-width': 4 });
  // The sign of `dx` picks the side. With -44 and 22 the water leaves at 160, 78, bends towards
  // 116, 48 and falls to 94, 128. That is still within the bowl, whose water reaches from 82 to
  // 238, so a larger `dx` soon misses it.
  const jet = (dx: number, height: number) =>
    line(`M160 ${100 - height}Q${160 + dx} ${70 - height} ${160 + dx * 1.5} 128`, '#d8fbff', 6, { opacity: 0.85 });
  // Stone first, then the water on it, then the jets. Finish 2 adds two steeper jets and a pillar,
  // with the dolphin last so that it sits in front of them.
  return (
    made([
      { d: 'M14 246Q160 214 306 246L288 318Q160 338 32 318z', c: stone, soft: 7 },
      { d: 'M144 130H176L188 250H132z', c: stone, soft: 5, seam },
      { d: 'M74 118Q160 96 246 118Q224 168 160 172Q96 168 74 118z', c: stone, soft: 6, seam },
    ]) +
    water(160, 246, 132, 19) +
    water(160, 118, 78, 12) +
    jet(-44, 22) +
    jet(44, 22) +
    from(2, s, jet(-26, 54), jet(26, 54), made([{ d: 'M150 62H170L176 118H144z', c: stone }]), prop('dolphin', 112, -4, 96)) +
    from(
      3,
      s,
      trim('M74 120Q160 98 246 120', s),
      trim('M15 248Q160 216 305 248', s, 6),
      prop('lotus', 52, 214, 66),
      prop('lotus', 202, 214, 66),
      glint(244, 96, 24),
    )
  );
};

const palms = (s: Stuff): Svg => {
  // Drawn pointing straight up from 115, 150, the top of the trunk, and then turned around that
  // same point, so all leaves stay joined there whatever their angle.
  const leaf = (degrees: number, length: number) =>
    turn(
      degrees,
      115,
      150,
      path(
        `M115 150Q${115 - length * 0.3} ${150 - length * 0.6} 115 ${150 - length}Q${115 + length * 0.22} ${150 - length * 0.5} 115 150z`,
        { fill: lin(['#9cf05c', '#1c8c4c']), stroke: INK, 'stroke-width': 5 },
      ),
    );
  // The angles go from the hanging outer leaves to the nearly upright one, which therefore lies on
  // top. The trunk comes before both leaves and pot: the leaves hide its upper end, and the rim of
  // the pot, from 294 to 320, hides its foot at 310. Finish 1 has a pot in fixed brown tones,
  // later ones take cloth and metal.
  return (
    made([{ d: 'M106 150Q96 240 104 310H128Q120 230 124 150z', c: ['#d8a468', '#94602c', '#5c3414'] }]) +
    [-108, 104, -76, 74, -44, 42, -8].map((degrees) => leaf(degrees, 116)).join('') +
    from(
      2,
      s,
      path(oval(100, 158, 13), { fill: '#8c4c20', stroke: INK, 'stroke-width': 4 }),
      path(oval(128, 162, 13), { fill: '#8c4c20', stroke: INK, 'stroke-width': 4 }),
    ) +
    made([
      { d: 'M50 306H180L160 394H70z', c: s.finish === 1 ? ['#e89c6c', '#b45c34', '#6c2c1c'] : s.cloth, soft: 7 },
      { d: box(42, 294, 146, 26, 8), c: s.finish === 1 ? ['#f0ac7c', '#c06c40', '#7c3820'] : s.metal, soft: 4, seam },
    ]) +
    from(2, s, prop('hibiscus', 30, 262, 62), prop('hibiscus', 138, 262, 62)) +
    from(
      3,
      s,
      prop('parrot', 122, 168, 82),
      path(star(115, 358, 5, 20, 9), { fill: '#ffd84a', stroke: INK, 'stroke-width': 4 }),
      glint(170, 316, 20),
    )
  );
};

/**
 * The order gives the depth: frame and awning, then the two ropes, then back and seat over their
 * lower ends. The 13 scallops are 27 apart and rise from 82 at the sides to 30 in the middle, as
 * the awning does. Even ones take the cloth's colour, so both ends match.
 */
const swing = (s: Stuff): Svg =>
  made([
    { d: 'M42 64L12 300H34L62 70zM338 64L368 300H346L318 70z', c: s.wood },
    { d: 'M8 58Q190 -30 372 58L356 84Q190 26 24 84z', c: s.cloth, soft: 6, seam },
  ]) +
  line('M78 62V200M302 62V200', INK, 9) +
  line('M78 62V200M302 62V200', s.metal[1], 4.5) +
  made([
    { d: 'M66 130Q190 110 314 130V208H66z', c: s.cloth, soft: 8 },
    { d: box(52, 196, 276, 40, 16), c: [lighter(s.cloth[0], 0.3), s.cloth[0], s.cloth[1]], soft: 6, seam },
  ]) +
  from(
    2,
    s,
    each(13, (i) =>
      path(`M${16 + i * 27} ${82 - 52 * Math.sin((i / 12) * Math.PI)}q13 20 26 0z`, {
        fill: i % 2 ? '#fff4e0' : s.cloth[1],
        stroke: INK,
        'stroke-width': 3,
      }),
    ),
    cushion(92, 142, 60, ['#fff2b0', '#ffb83c', '#c86410'], -10),
  ) +
  from(
    3,
    s,
    cushion(230, 142, 62, ['#c8f0ff', '#48a4f0', '#1c4ca4'], 10),
    prop('bouquet', 150, 146, 72),
    trim('M54 234H326', s),
    glint(330, 36, 22),
  );

/**
 * The tube is drawn level, which keeps its boxes simple, and then turned by -32 degrees so that
 * the end with the lens points up. Trim and lens are inside the turn and go with it. Compass,
 * stars and glint are outside, so their positions are those of the finished picture.
 */
const telescope = (s: Stuff): Svg =>
  made([
    { d: 'M92 160L30 284H48L104 176zM104 160L166 284H148L94 176zM92 160H106V286H92z', c: s.wood },
    { d: oval(99, 160, 19), c: s.metal, seam },
  ]) +
  turn(
    -32,
    99,
    140,
    made([
      { d: box(14, 114, 60, 38, 8), c: s.metal, soft: 5 },
      { d: box(66, 106, 70, 54, 8), c: s.finish === 1 ? s.metal : s.cloth, soft: 5, seam },
      { d: box(128, 96, 58, 74, 10), c: s.metal, soft: 5, seam },
    ]) +
      trim('M70 108V158M132 98V168', s, 6) +
      path(oval(187, 133, 8, 34), { fill: lin(['#e8fcff', '#48b0e8']), stroke: INK, 'stroke-width': 4 }),
  ) +
  from(2, s, at(114, 226, 0.26, noto('compass'))) +
  from(
    3,
    s,
    path(star(22, 34, 5, 18, 8), { fill: '#ffe46a', stroke: INK, 'stroke-width': 3 }),
    path(star(58, 12, 5, 11, 5), { fill: '#ffe46a', stroke: INK, 'stroke-width': 3 }),
    glint(164, 44, 26),
  );

const lanterns = (s: Stuff): Svg => {
  // Finishes 1, 2 and 3 pick 5, 7 and 9 lanterns. The exclamation mark relies on the finish being
  // one of these.
  const count = [5, 7, 9][s.finish - 1]!;
  // Colours repeat when there are more lanterns than entries: with five colours, lantern 5 has the
  // same one as lantern 0.
  const colours = s.finish === 1 ? ['#fff0c0'] : ['#ff8a5c', '#ffd84a', '#6ce0b4', '#6cc4ff', '#f080c8'];
  // Height of the rope at `x`, as a parabola close to the curve drawn below: 82 in the middle,
  // where the rope is at 85, and about 24 at x 50, where it is at about 22. If the rope's path
  // changes, this must follow, or the lanterns float off it.
  const sag = (x: number) => 16 + 66 * (1 - ((x - 470) / 450) ** 2);
  const one = (i: number) => {
    // Spreads the lanterns evenly from 50 to 890, so five are 210 apart and nine 105. The count
    // has to stay above 1, since it is divided by one less.
    const x = 50 + (i * 840) / (count - 1);
    const [y, colour] = [sag(x), colours[i % colours.length]!];
    return (
      halo(x, y + 40, 62, colour, 0.75) +
      line(`M${x} ${y}v14`, INK, 5) +
      path(oval(x, y + 40, 24, 28), { fill: lin([lighter(colour, 0.7), colour, darker(colour, 0.25)]), stroke: INK, 'stroke-width': 5 }) +
      path(box(x - 13, y + 8, 26, 8, 3), { fill: s.metal[1], stroke: INK, 'stroke-width': 3 }) +
      path(box(x - 13, y + 64, 26, 8, 3), { fill: s.metal[1], stroke: INK, 'stroke-width': 3 }) +
      (s.finish === 3 ? path(star(x, y + 40, 5, 13, 6), { fill: '#fffbe0', opacity: 0.9 }) : '')
    );
  };
  // The rope goes first, so that the lanterns and their strings hang in front of it.
  return (
    line('M10 10Q470 160 930 10', INK, 8) + line('M10 10Q470 160 930 10', s.finish === 3 ? '#ffc83c' : '#b88c68', 3.5) + each(count, one)
  );
};

/**
 * The keys are the item names that the rooms use, and they also end up in the names of the
 * pictures. Renaming one here means renaming it there.
 */
const furniture = {
  sofa,
  fireplace,
  rug,
  lamp,
  piano,
  bed,
  wardrobe,
  chandelier,
  mirror,
  armchair,
  fountain,
  palms,
  swing,
  telescope,
  lanterns,
} as const;
/**
 * `name` must be a key of `furniture`; the cast lets any string through, and an unknown one throws
 * when it is called. The spread makes a new object each time, so the shared colours in `stuffs`
 * stay as they are.
 */
export const drawItem = (name: string, finish: Finish): Svg => furniture[name as keyof typeof furniture]({ ...stuffs[finish], finish });

// --- the rooms themselves ------------------------------------------------------------------------------------------

const windowHole = (x: number, y: number, width: number, height: number) =>
  `M${x} ${y + height}V${y + width / 2}a${width / 2} ${width / 2} 0 0 1 ${width} 0V${y + height}z`;
/**
 * Traces the same outline that `windowHole` cuts into the wall, so both need the same four
 * numbers. The strokes are centred on that edge, so they hide the cut. The sill comes last and
 * covers the lower ends.
 */
const windowFrame = (x: number, y: number, width: number, height: number, colour: string): Svg => {
  const [hole, middle] = [windowHole(x, y, width, height), x + width / 2];
  // One bar upright, one across at half the height. In a window of 240 by 290 the arch takes the
  // upper 120, so the crossbar at 145 meets straight sides and fits the full width.
  const bars = `M${middle} ${y}V${y + height}M${x} ${y + height * 0.5}H${x + width}`;
  return (
    line(hole, INK, 22) +
    line(hole, colour, 14) +
    line(bars, INK, 10) +
    line(bars, colour, 5) +
    path(box(x - 22, y + height - 4, width + 44, 20, 6), { fill: lin([lighter(colour, 0.5), colour]), stroke: INK, 'stroke-width': 5 })
  );
};
const curtain = (x: number, top: number, width: number, height: number, c: Tones, toRight: boolean): Svg => {
  // `a` is the side where the cloth is gathered and `b` the side that it is drawn from. Swapping
  // them is all that makes the mirrored curtain.
  const [a, b] = toRight ? [x, x + width] : [x + width, x];
  // 1 or -1, and a factor in each sideways distance below, so one path serves both directions.
  const way = Math.sign(b - a);
  // Full width at the top, drawn in to 0.34 of it at the tie and wider again, 0.56, at the hem. A
  // curtain of 120 by 380 is about 41 wide at its waist, 251 below the top, and 67 at the foot.
  const d = `M${a} ${top}H${b}Q${b - way * 10} ${top + height * 0.5} ${a + way * width * 0.34} ${top + height * 0.66}Q${a + way * width * 0.5} ${top + height * 0.84} ${a + way * width * 0.56} ${top + height}H${a}z`;
  // The three folds start spread out at the top and meet at 0.22 of the width, just above the tie,
  // which is drawn last and hides where they end.
  return (
    path(d, { fill: lin(c, [0, 0, 1, 0.3]), stroke: INK, 'stroke-width': 5 }) +
    each(3, (i) =>
      line(
        `M${a + way * width * (0.28 + i * 0.24)} ${top + 8}Q${a + way * width * (0.26 + i * 0.16)} ${top + height * 0.4} ${a + way * width * 0.22} ${top + height * 0.62}`,
        c[2],
        4,
        { opacity: 0.55 },
      ),
    ) +
    path(oval(a + way * width * 0.24, top + height * 0.66, 19, 8), { fill: '#ffd04a', stroke: INK, 'stroke-width': 4 })
  );
};
/**
 * The wall reaches from 0 to 520 and the floor from there to 720. These are written out rather
 * than taken from the theme, so a change of `roomSize` needs the same change here. Functions with
 * parameters called `width` and `height` use their own instead.
 */
const [width, height, ground] = [1760, 720, 520];
/**
 * With the even-odd rule, a shape inside the wall's box is left out of the fill, whichever way its
 * path runs. That makes the windows transparent. Holes must not overlap, because the shared part
 * would be filled again.
 */
const wallWith = (holes: string, c: Tones): Svg => path(box(0, 0, width, ground) + holes, { fill: lin(c), 'fill-rule': 'evenodd' });
/**
 * The 26 lines spread from the middle at 880: 74 apart at the wall and 118 at the front, which
 * makes the floor seem to come nearer. The outermost start beyond the edges, so no corner stays
 * empty. The dark strip of 26 fades downwards and is the wall's shadow.
 */
const boards = (c: Tones): Svg =>
  path(box(0, ground, width, height - ground), { fill: lin(c) }) +
  each(26, (i) => line(`M${880 + (i - 12.5) * 74} ${ground}L${880 + (i - 12.5) * 118} ${height}`, c[2], 3, { opacity: 0.5 })) +
  path(box(0, ground, width, 26), {
    fill: lin([
      ['#1c0420', 0, 0.45],
      ['#1c0420', 1, 0],
    ]),
  });
/**
 * Reaches 4 below the edge of the floor. The rooms draw the boards after it, which cover that bit,
 * so no gap opens between wall and floor.
 */
const skirting = (colour: string): Svg =>
  path(box(0, ground - 30, width, 34), { fill: lin([lighter(colour, 0.5), colour]), stroke: INK, 'stroke-width': 4 });
/**
 * Widens to 1.4 times `w` and drifts to the right: with 130 and 220 it goes from 130 to 350 at the
 * wall and from 196 to 504 at the front. It has to come after the boards.
 */
const lightPool = (x: number, w: number): Svg =>
  path(
    poly([
      [x, ground],
      [x + w, ground],
      [x + w * 1.7, height],
      [x + w * 0.3, height],
    ]),
    {
      fill: lin([
        ['#fff4c0', 0, 0.34],
        ['#fff4c0', 1, 0.02],
      ]),
    },
  );

const framed = (x: number, y: number, w: number, h: number, sky: Tones, sea: Tones, motif: string): Svg => {
  // The smaller side decides, so the motif fits both ways: 136 by 132 gives about 82.
  const size = Math.min(w, h) * 0.62;
  // The lower part starts at 0.62 of the height and ends 2 inside the picture's edge. The motif's
  // foot is at 0.74, below that horizon, so it stands in the scene instead of on its edge. The
  // frame takes 18 on each side, so both measures must be well above 40.
  return (
    path(box(x + 4, y + 12, w, h, 10), { fill: '#08243c', opacity: 0.35 }) +
    made([{ d: box(x, y, w, h, 10), c: gold }]) +
    path(box(x + 18, y + 18, w - 36, h - 36, 4), { fill: lin(sky), stroke: INK, 'stroke-width': 4 }) +
    path(box(x + 20, y + h * 0.62, w - 40, h * 0.38 - 20), { fill: lin(sea) }) +
    at(x + (w - size) / 2, y + h * 0.74 - size, 1, flatNoto(motif, size))
  );
};

const parlour = (): Svg => {
  // Left and top of each window. Holes, pattern, frames, rods and curtains all read this list, so
  // moving a window moves everything on it. The two pools of light have their own numbers and must
  // be moved by hand.
  const holes = [
    [110, 80],
    [1356, 60],
  ] as const;
  const size = [240, 290] as const;
  const paper: Tones = ['#3c98a0', '#22748a', '#175470'];
  // Columns of the wallpaper are 60 apart and are left out closer than 30 to a window. For the one
  // from 110 to 350 that drops 90 to 330, so no drop of the pattern is painted across the opening.
  // Odd columns sit 36 lower. The panelling comes before the curtains, whose hems hang over it.
  return (
    wallWith(holes.map(([x, y]) => windowHole(x, y, ...size)).join(''), paper) +
    each(29, (i) =>
      holes.some(([x]) => 30 + i * 60 > x - 30 && 30 + i * 60 < x + size[0] + 30)
        ? ''
        : each(6, (row) =>
            path(`M${30 + i * 60} ${40 + row * 74 + (i % 2) * 36}q12 10 0 24q-12 -14 0 -24z`, { fill: '#c8f4e8', opacity: 0.2 }),
          ),
    ) +
    path(box(0, 398, width, 100), { fill: lin(['#f4e4c8', '#d4b48c']), stroke: INK, 'stroke-width': 4 }) +
    each(15, (i) => line(box(14 + i * 118, 412, 96, 66, 6), '#a88058', 3)) +
    holes
      .map(
        ([x, y]) =>
          windowFrame(x, y, ...size, '#f4e4c8') +
          line(`M${x - 70} ${y - 24}H${x + 310}`, INK, 15) +
          line(`M${x - 70} ${y - 24}H${x + 310}`, '#e8a83c', 8) +
          curtain(x - 62, y - 18, 120, 380, ['#ffb08a', '#e8603c', '#98301c'], true) +
          curtain(x + 182, y - 18, 120, 380, ['#ffb08a', '#e8603c', '#98301c'], false),
      )
      .join('') +
    framed(504, 232, 136, 132, ['#ffe0a8', '#ff9c74', '#c85878'], ['#3c8cc0', '#2468a0', '#14406c'], 'sailboat') +
    framed(1096, 32, 108, 100, ['#c8f0ff', '#8cd0f0', '#5ca0d0'], ['#8cc85c', '#549838', '#2c6424'], 'sunflower') +
    skirting('#c89c6c') +
    boards(['#c07844', '#9c5830', '#6c341c']) +
    lightPool(130, 220) +
    lightPool(1376, 220)
  );
};

const bedroom = (): Svg => {
  const [x, y, w, h] = [596, 60, 500, 250] as const;
  // The top is one curve from 150 at the sides towards a control point at 0, so its highest point
  // is 75, halfway between them.
  const hole = `M${x} ${y + h}V${y + 90}Q${x + w / 2} ${y - 60} ${x + w} ${y + 90}V${y + h}z`;
  // Four bars divide the width of 500 into fifths. They start at 80, but at the outermost ones the
  // edge is only at about 102, so they have to be clipped to the hole when they are drawn.
  const bars = each(
    4,
    (i) =>
      line(`M${x + (w / 5) * (i + 1)} ${y + 20}V${y + h}`, INK, 10) + line(`M${x + (w / 5) * (i + 1)} ${y + 20}V${y + h}`, '#e8dcff', 5),
  );
  // Stripes and stars keep 40 away from the window. The heights 120 + (i * 97) % 250 look
  // scattered, as 120, 217, 314 and 161, yet are the same each time. The pelmet's lower edge is 15
  // scallops of 48, together 720, exactly the window's 500 plus 110 on each side. If either
  // changes, the number of scallops must too.
  return (
    wallWith(hole, ['#7c60b4', '#584090', '#38246c']) +
    each(34, (i) =>
      i * 52 + 26 > x - 40 && i * 52 + 26 < x + w + 40 ? '' : line(`M${i * 52 + 26} 0V${ground - 30}`, '#c8b0ff', 9, { opacity: 0.13 }),
    ) +
    each(22, (i) =>
      i * 82 + 40 > x - 40 && i * 82 + 40 < x + w + 40
        ? ''
        : path(star(i * 82 + 40, 120 + ((i * 97) % 250), 5, 12, 5), { fill: '#ffe9a0', opacity: 0.34 }),
    ) +
    within(hole, bars) +
    line(hole, INK, 22) +
    line(hole, '#e8dcff', 13) +
    curtain(x - 96, y - 44, 150, 400, ['#ffc0dc', '#e0609c', '#8c2868'], true) +
    curtain(x + w - 54, y - 44, 150, 400, ['#ffc0dc', '#e0609c', '#8c2868'], false) +
    path(`M${x - 110} ${y - 58}H${x + w + 110}V${y - 16}${'q-24 36 -48 0'.repeat(15)}z`, {
      fill: lin(['#ff9cc4', '#b83c7c']),
      stroke: INK,
      'stroke-width': 5,
    }) +
    skirting('#b8a0e0') +
    boards(['#a0687c', '#7c4864', '#502c48']) +
    lightPool(620, 440)
  );
};

/**
 * There is no wall: what lies above the railing stays empty between the columns, and the view
 * shows there and between the posts.
 */
const terrace = (): Svg => {
  const rail = 392;
  const post = (i: number) => {
    const x = 22 + i * 44;
    // The post runs from 416 to 506. The handrail reaches down to 420 and the lower bar begins at
    // 500, so both cover its ends, as long as they are drawn after it.
    return path(`M${x - 9} ${rail + 24}h18q-4 22 5 44q6 26 -5 46h-18q-11 -20 -5 -46q9 -22 5 -44z`, {
      fill: lin(['#fff8ec', '#e0ccc0', '#a08c98'], [0, 0, 1, 0]),
      stroke: INK,
      'stroke-width': 4,
    });
  };
  // Nine plants climb the shaft, 50 apart and alternating between two positions. Every third one,
  // starting with the first, is a blossom.
  const column = (x: number) =>
    made([
      { d: box(x - 30, 40, 60, 470), c: ['#fff8ec', '#e4d0c4', '#a08c98'], dir: [0, 0, 1, 0], soft: 6 },
      { d: box(x - 46, 16, 92, 32, 8), c: ['#fff8ec', '#e4d0c4', '#a08c98'], seam },
      { d: box(x - 44, 490, 88, 34, 6), c: ['#fff8ec', '#e4d0c4', '#a08c98'], seam },
    ]) + each(9, (i) => at(x - 34 + (i % 2) * 34, 40 + i * 50, 1, flatNoto(i % 3 ? 'herb' : 'cherry-blossom', 42)));
  // The cross lines lie at 538, 570, 630 and 718. The square makes the gaps grow from 32 to 88
  // towards the viewer, and a fifth line would fall below the picture. The columns come last,
  // standing in front of rail and floor, each 96 from its edge.
  return (
    each(40, post) +
    path(box(0, rail, width, 28, 8), { fill: lin(['#fffdf4', '#d8c4bc']), stroke: INK, 'stroke-width': 5 }) +
    path(box(0, 500, width, 24, 4), { fill: lin(['#fffdf4', '#c8b0ac']), stroke: INK, 'stroke-width': 5 }) +
    boards(['#f0c8a0', '#d89c78', '#a46858']) +
    each(4, (i) => line(`M0 ${ground + 18 + i * i * 14 + i * 18}H${width}`, '#a46858', 3, { opacity: 0.5 })) +
    column(96) +
    column(1664)
  );
};
/**
 * Holds the functions, not their results. The keys must be the room names, because rooms are
 * looked up here by name.
 */
export const roomDrawings = { parlour, bedroom, terrace } as const;

/** The doll's house from outside, between its chimneys. */
export const houseRoof = (): Svg => {
  // Used as background, as clip for the tiles and as outline, so tiles may stick out at the sides
  // without showing.
  const slope = 'M132 34H584L712 288H4z';
  // Row 0 is the lowest and is painted first. Each row above then hangs over the one below it, as
  // real tiles do.
  const rows = each(7, (row) =>
    each(13, (i) => {
      // Odd rows are shifted by 31, half a tile. The start at -10 and 13 tiles a row cover the
      // whole width even then.
      const [x, y] = [i * 62 - (row % 2) * 31 - 10, 246 - row * 38];
      return path(`M${x} ${y - 20}h62v34q-4 30 -31 30q-27 0 -31 -30z`, {
        fill: lin((row + i) % 3 ? ['#44c4cc', '#148494'] : ['#5cd4d8', '#1c98a4']),
        stroke: '#0c4a60',
        'stroke-width': 4,
      });
    }),
  );
  const bricks: Tones = ['#f0946c', '#b84c38', '#6c2020'];
  // The chimneys come first, so the roof hides their lower ends. The gold ridge comes last and
  // lies over both.
  return (
    made(
      [108, 540].flatMap((x) => [
        { d: box(x, 22, 68, 130, 4), c: bricks },
        { d: box(x - 8, 6, 84, 24, 6), c: bricks, seam },
      ]),
    ) +
    within(slope, path(slope, { fill: '#0c4a60' }), rows) +
    line(slope, INK, 9) +
    made([{ d: box(118, 22, 480, 24, 10), c: gold }])
  );
};

/** A house key with a ribbon: what players find in machines. */
export const houseKey = (): Svg =>
  turn(
    38,
    128,
    128,
    made([
      { d: 'M112 110H144V164H188V190H170V206H188V232H112z', c: gold, soft: 6 },
      { d: oval(128, 74, 58), c: gold, soft: 8, seam: 6 },
    ]) +
      path(oval(128, 74, 27), { fill: '#7a2c3c', stroke: INK, 'stroke-width': 7 }) +
      path('M128 62l14 12v16h-28v-16z', { fill: '#fff4c8' }),
  ) + glint(66, 44, 24);
