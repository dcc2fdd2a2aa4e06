/*
 * Draws the pictures and composes the sounds of the games in which things are picked. The
 * functions return pieces of SVG in the units of the drawing that registers them, and what is
 * joined later, or listed later in `solid`, lies on top. The list at the end files the results
 * under the names by which scenes ask for them. Boards on which three alike win go through
 * `jackpotBoard` or keep to its names, since `boardScene` looks for `closed`, `feature-<name>` and
 * `reveal-<name>`.
 */
import { INK, type Tones } from '../../../../assets/draw/colours.ts';
import { bevel, shadow } from '../../../../assets/draw/light.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { box, oval, poly, ring, star } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { at, each, group, ink, lin, line, path, rad, round2 as n, type Svg, within } from '../../../../assets/draw/svg.ts';
import { symbols } from '../../../../assets/draw/symbols.ts';
import { chest } from '../../../../assets/draw/treasure.ts';
import { metalEdge } from '../../../../assets/draw/ui/surfaces.ts';
import { songIn } from '../../../../assets/faces/song.ts';
import { art, drawEach, drawing, type Drawings, icon, symbolDrawing } from '../../../../assets/package.ts';
import { bell, clink, crash, type Instrument, mallet, pluck, reed, run, thump } from '../../../../assets/sounds/instruments.ts';
import { effect, type Sounds } from '../../../../assets/sounds/track.ts';
import { beam, onShelves } from '../../look/shelf.art.ts';
import { worldOf } from '../../look/world.art.ts';
import { onCords } from '../hanging.art.ts';
import { boardVoices } from './jackpot-names.ts';
import { stars } from './stars.ts';

// --- suitcases -----------------------------------------------------------------------------------------------------

const leather: readonly Tones[] = [
  ['#ff9c7c', '#d8482c', '#7a180c'],
  ['#8fd8ff', '#2a84d8', '#123c88'],
  ['#ffe08a', '#d8922a', '#7a440c'],
  ['#a8f0b0', '#2a9c68', '#0c4c3c'],
];
/**
 * From light to dark, as raised parts have it. The lining of an open case and the back of a booth
 * run from dark to light instead, which makes them look hollow.
 */
const gold: Tones = ['#fff6b8', '#ffc933', '#a85a04'];

/**
 * The handle comes first, so that the case, which begins at 30, covers its feet at 34. Straps and
 * lock are placed evenly about 108, the middle of the 216 units. The thin line at 70 is the joint
 * of the lid and comes last, to run across the straps as well.
 */
const closedCase = (face: Tones): Svg =>
  solid(
    [
      { d: 'M78 34V18Q78 6 90 6H126Q138 6 138 18V34H124V20H92V34z', c: ['#8a5a3c', '#5a3018', '#2c1408'] },
      { d: box(14, 30, 188, 146, 24), c: face, soft: 6, seam: 6 },
      { d: box(44, 30, 18, 146, 3), c: ['#f0c890', '#a8683a', '#5c2c10'], seam: 4, soft: 2 },
      { d: box(154, 30, 18, 146, 3), c: ['#f0c890', '#a8683a', '#5c2c10'], seam: 4, soft: 2 },
      { d: box(92, 84, 32, 26, 6), c: gold, seam: 5, soft: 3 },
    ],
    { line: 10 },
  ) + line('M18 70H198', INK, 3, { opacity: 0.3 });
/**
 * Drawn on the same 216 by 184 units as the closed case, so one can take the place of the other
 * without a shift. The lid reaches down to 82 and the lower half starts at 78: these 4 units of
 * overlap, with the lower half on top, leave no gap at the hinge.
 */
const openCase = (face: Tones): Svg =>
  solid(
    [
      { d: box(18, 4, 180, 78, 20), c: face, soft: 6 },
      { d: box(32, 16, 152, 62, 12), c: ['#7a3a5c', '#b8608c', '#f0a8c8'], soft: 3, seam: 4 },
      { d: box(10, 78, 196, 100, 22), c: face, soft: 6, seam: 8 },
      { d: box(24, 88, 168, 78, 14), c: ['#3a1030', '#5c2048', '#8a3a6c'], soft: 3, seam: 4 },
    ],
    { line: 10 },
  );
/**
 * The caps end exactly at 0 and 980, the width of the drawing. The wheels mirror each other about
 * 490, as 130 + 850 and 380 + 600 both make 980. Each hub follows its own wheel in the list, or
 * the wheel would hide it.
 */
const trolley = (): Svg =>
  solid(
    [
      { d: box(20, 30, 940, 34, 10), c: ['#f0c078', '#b06a2c', '#5c2c10'] },
      { d: box(0, 22, 26, 60, 8), c: gold, seam: 6 },
      { d: box(954, 22, 26, 60, 8), c: gold, seam: 6 },
      ...[130, 380, 600, 850].flatMap((x) => [
        { d: oval(x, 112, 50), c: ['#c85a3c', '#8a2c18', '#48100a'] as Tones, seam: 8 },
        { d: oval(x, 112, 18), c: gold, round: true as const, seam: 6 },
      ]),
    ],
    { line: 12 },
  );

// --- boards on which three alike win -------------------------------------------------------------------------------

const jackpotFeatures = Object.fromEntries(
  (['grand', 'major', 'minor', 'mini'] as const).map((name) => [`feature-${name}`, symbolDrawing(140, symbols[name])]),
);
/** The better the find, the higher it sounds. */
const reveals = (names: readonly string[], voice: Instrument): Sounds =>
  Object.fromEntries(
    names.map((name, i) => [
      `reveal-${name}`,
      effect(1, -20, (into) =>
        run(
          into,
          [67, 71, 74, 79].slice(0, Math.max(1, 4 - i)).map((note) => note + 4 * (3 - i)),
          0.08,
          voice,
        ),
      ),
    ]),
  );
/** What lives on a large board calls now and then. */
const voices = (voice: Instrument): Sounds =>
  Object.fromEntries(
    Array.from({ length: boardVoices }, (_, i) => [
      `voice-${i}`,
      effect(0.6, -26, (into) => run(into, [91 - 3 * i, 88 + 2 * i], 0.07, voice)),
    ]),
  );
/**
 * Gives a board the names that `boardScene` asks for. What stands in `more` and `moreSounds` is
 * spread last, so it replaces a picture or sound of the same name. The jackpots go to `reveals`
 * with the best first, because the position sets the notes: `grand` runs through 79, 83, 86, 91,
 * while `mini` has the single note 67. `world` begins with a number and a place, which `songIn`
 * takes the other way round.
 */
const jackpotBoard = (
  id: string,
  world: Parameters<typeof worldOf>,
  closed: () => Svg,
  voice: Instrument,
  more: Drawings = {},
  moreSounds: Sounds = {},
) =>
  art(id, {
    pictures: { ...worldOf(...world), ...jackpotFeatures, closed: symbolDrawing(150, closed), ...more },
    songs: { music: songIn(world[1], world[0]) },
    sounds: { ...reveals(['grand', 'major', 'minor', 'mini'], voice), ...moreSounds },
  });

/**
 * A comb cell with a corner at the top, about 128 wide and 148 high, around the middle of its 150
 * units. The ink goes down before the fill, so that only its outer part shows as an outline; the
 * line at radius 56 repeats the shape inside.
 */
const cell = (): Svg => {
  const d = poly(ring(75, 75, 6, 74));
  return (
    ink(d, 7) +
    path(d, { fill: rad(['#fff0a0', '#ffb81e', '#c86a06'], [0.5, 0.4, 0.7]), filter: bevel(4) }) +
    line(poly(ring(75, 75, 6, 56)), '#a84c02', 4, { opacity: 0.5 })
  );
};
/**
 * Fills only the lowest 42 of 150 units. A `seat` is laid behind the closed item around the same
 * centre, so the empty space above is what puts the dish at the foot of the item without an
 * offset.
 */
const saucer = (): Svg =>
  solid(
    [
      { d: 'M20 108Q75 132 130 108Q124 142 75 142Q26 142 20 108z', c: gold, soft: 3 },
      { d: box(69, 138, 12, 12, 3), c: gold, seam: 3 },
    ],
    { line: 6 },
  );

/** One stone of a temple wall. */
const slab = (): Svg =>
  solid([{ d: box(7, 4, 136, 142, 12), c: ['#d8e0b8', '#8c9c78', '#445840'], soft: 6 }], { line: 7, drop: false }) +
  line(box(20, 17, 110, 116, 8), '#2c4030', 4, { opacity: 0.4 });
/** The great stone that holds them on a plinth: 1000 by 720, and upright 640 by 1040. */
const altar = (isUpright: boolean): Svg => {
  // The distance between neighbours in a line, the distance between lines, and the middle of the
  // stone. Seven lines hold 1, 2, 3, 4, 3, 2 and 1 slabs, so a board has to place its things at
  // these same distances to meet the stone.
  const [wide, high, x, y] = isUpright ? [140, 126, 320, 470] : [148, 134, 500, 330];
  const rim = 18;
  /** From line to line, and back on the other side. Lines run across upright, and down otherwise. */
  const edge = [-3, -2, -1, 0, 1, 2, 3].flatMap((line): [number, number][] => {
    // Half the length of the line plus the rim. Lying, the middle line reaches 4 * 148 / 2 + 18 =
    // 314 and the outermost 74 + 18 = 92.
    const reach = ((4 - Math.abs(line)) * wide) / 2 + rim;
    const [from, to] = [line * high - high / 2, line * high + high / 2];
    // A step belongs to the longer line.
    return [
      [reach, from + (line > 0 ? rim : -rim)],
      [reach, to + (line < 0 ? -rim : rim)],
    ];
  });
  // The far side is the same 14 points mirrored and walked backwards. Without the reversal the
  // outline would cross itself.
  const around = [...edge, ...edge.toReversed().map(([reach, along]): [number, number] => [-reach, along])];
  // Upright, the reach goes sideways and the lines follow each other downwards; lying, the two
  // axes change places.
  const d = poly(around.map(([reach, along]) => (isUpright ? [x + reach, y + along] : [x + along, y + reach])));
  // Where the upper step of the plinth begins. The lower one ends 90 further down, at 1030 of 1040
  // upright and at 714 of 720 lying, so both just fit into the drawing.
  const foot = isUpright ? 940 : 624;
  // The plinth is drawn before the stone: lying, the stone comes down to 330 + 314 = 644 and
  // covers the first 20 units of the upper step, so it seems to stand on it.
  return (
    solid(
      [0, 1].map((step) => ({
        d: box(x - 130 - step * 50, foot + step * 40, 260 + step * 100, 50, 10),
        c: ['#d8e0b8', '#8c9c78', '#445840'] as Tones,
        seam: 7,
        soft: 5,
      })),
      { line: 11 },
    ) +
    ink(d, 22, { filter: shadow(10, 12, 0.5) }) +
    path(d, { fill: lin(['#4c7c68', '#2c5450', '#183838']) }) +
    metalEdge(d, 9)
  );
};
/** Leaves all round: what hangs in it is hard to find. */
const bush = (width: number, height: number): Svg => {
  // An oval of `count` leaves, each an arc of radius `r` from one point to the next. On the wide
  // bush the outer points are at most about 128 apart, which a radius of 66 can span. Where the
  // gap is wider than twice the radius, as on the inner edge with about 136 against 124, SVG
  // enlarges the arc until it fits, so the outline stays closed in any case.
  const edge = (count: number, inset: number, r: number) => {
    const [rx, ry] = [width / 2 - inset, height / 2 - inset];
    const leaves = ring(0, 0, count, 1).map(
      ([x, y], i) => `${i ? `A${r} ${r} 0 0 1 ` : 'M'}${n(width / 2 + x * rx)} ${n(height / 2 + y * ry)}`,
    );
    // The list holds one arc fewer than there are leaves. The last one is added here and leads
    // back to the first point, at the top of the oval.
    return `${leaves.join('')}A${r} ${r} 0 0 1 ${n(width / 2)} ${n(height / 2 - ry)}z`;
  };
  const inner = edge(18, 104, 62);
  // The strokes are scattered by the remainders of 211 and 97, not by chance, so the bush looks
  // the same each time it is drawn. They may start close to an edge and run past it; `within` cuts
  // them off at the inner outline, which keeps the outer leaves plain.
  return (
    solid([{ d: edge(22, 48, 66), c: ['#8ce05a', '#2c9a48', '#0c5438'], soft: 9 }]) +
    path(inner, { fill: '#1c7a40', opacity: 0.5 }) +
    within(
      inner,
      each(44, (i) => line(`M${(i * 211) % width} ${(i * 97) % height}q22 -26 44 0`, i % 2 ? '#a8f06a' : '#0c5438', 7, { opacity: 0.4 })),
    )
  );
};

/** A doll that may hold another one. */
const doll = (): Svg =>
  solid([
    {
      d: 'M128 12C172 12 192 42 190 78C189 100 182 108 194 128C216 160 218 206 202 238Q128 254 54 238C38 206 40 160 62 128C74 108 67 100 66 78C64 42 84 12 128 12z',
      c: ['#ff9a8a', '#e8283c', '#8a0828'],
      soft: 8,
      gloss: [oval(70, 186, 8, 24)],
    },
    { d: 'M74 118Q128 146 182 118L194 134Q128 172 62 134z', c: gold, seam: 5, soft: 3 },
    { d: oval(128, 196, 44, 42), c: ['#fffdf0', '#ffeac0', '#e0b070'], seam: 5, soft: 3 },
    { d: oval(128, 76, 42, 42), c: ['#fff2dc', '#ffd8ac', '#e8a878'], seam: 6, soft: 3 },
    {
      d: 'M87 70C88 44 106 32 128 32C150 32 168 44 169 70C156 66 136 60 128 46C120 60 100 66 87 70z',
      c: ['#f0a83c', '#b8641c', '#6a300c'],
      seam: 3,
      soft: 2,
    },
  ]) +
  [112, 144]
    .map((x) => path(oval(x, 78, 5, 6), { fill: INK }) + path(oval(x + (x < 128 ? -7 : 7), 92, 7, 5), { fill: '#ff7a7a', opacity: 0.7 }))
    .join('') +
  line('M118 98Q128 106 138 98', '#b01c3c', 4) +
  ring(128, 196, 5, 19)
    .map(([x, y]) => path(oval(x, y, 12), { fill: '#f2344a' }))
    .join('') +
  path(oval(128, 196, 10), { fill: '#ffcf3f' });

/** A cage of wood and net. Nobody sees what has crept into it. */
const lobsterPot = (): Svg => {
  const wood: Tones = ['#f4c888', '#b8742c', '#5c2c10'];
  // The second path serves twice: as the dark hollow and as the mask that keeps the net inside it.
  // Changing its shape changes both.
  const [arch, inner] = [
    'M22 212V132C22 74 66 42 128 42C190 42 234 74 234 132V212z',
    'M44 196V134C44 88 80 64 128 64C176 64 212 88 212 134V196z',
  ];
  // All of it is moved down by 20. The order makes the depth: the handle stands behind the arch,
  // the net lies over the dark, and the slats lie over the net. The middle slat starts 8 higher
  // because the arch is highest there. The slats end at 200 and 208, behind the bar that begins at
  // 192, so their uneven ends stay hidden.
  return at(
    0,
    20,
    1,
    line('M92 46C92 8 164 8 164 46', INK, 18) +
      line('M92 46C92 8 164 8 164 46', '#f0e0b0', 8) +
      solid([
        { d: arch, c: wood, soft: 6 },
        { d: inner, c: ['#0c3a4c', '#06202c', '#020c14'], soft: 3, seam: 6 },
      ]) +
      within(
        inner,
        each(9, (i) => line(`M${i * 40 - 80} 40L${i * 40 + 80} 200M${i * 40 + 80} 40L${i * 40 - 80} 200`, '#e8d8a8', 4, { opacity: 0.75 })),
      ) +
      solid(
        [84, 128, 172].map((x) => ({ d: box(x - 8, x === 128 ? 50 : 58, 16, 150, 5), c: wood, soft: 3 })),
        { line: 7, drop: false },
      ) +
      solid([{ d: box(12, 192, 232, 30, 10), c: wood, soft: 4 }], { line: 9, drop: false }),
  );
};

// --- gems in the rock ----------------------------------------------------------------------------------------------

/** A vein of crystal, along which the rocks lie. */
const vein = (d: string): Svg =>
  line(d, '#12040c', 104, { opacity: 0.55 }) +
  line(d, '#a8184c', 66, { opacity: 0.7 }) +
  line(d, '#ff6a9c', 22, { opacity: 0.55 }) +
  line(d, '#ffd0e0', 5, { opacity: 0.7 });
/**
 * A wave between 110 and 320, which leaves room for half of the widest stroke, 52, above and below
 * within the 430 units.
 */
const seam = (): Svg =>
  vein(
    Array.from({ length: 89 }, (_, i): string => {
      // 89 points, 20 apart, run from 0 to 1760, the full width of the drawing.
      const x = i * 20;
      // Counts in steps of 104 with 5.5 at the middle, and six steps, or 624 units, make a whole
      // wave. At x = 880 this gives 215 - 52.5 = 162.5. Things that are to lie on the vein have to
      // follow the same wave.
      return `${i ? 'L' : 'M'}${x} ${n(215 + 105 * Math.sin((((x - 880) / 104 + 5.5) * Math.PI) / 3))}`;
    }).join(''),
  );
/** From row to row, as far as a board of two and three has them. */
const uprightSeam = (): Svg => vein('M210 114H410Q510 150 510 282H110Q110 400 210 450H410Q510 500 510 618H110Q110 740 210 786H410');
/**
 * The cracks join three corners of the stone to three corners of the crystal, so a corner that is
 * moved needs its end of the crack moved too.
 */
const rock = (): Svg =>
  solid([
    { d: 'M40 150L62 72L128 36L200 66L226 142L196 208L104 224L50 196z', c: ['#b89aa8', '#6a4860', '#301828'], soft: 9 },
    { d: 'M100 120L132 92L160 124L138 158L108 150z', c: ['#ffd0e0', '#ff4a7c', '#8a0c3c'], seam: 6, soft: 4 },
  ]) + line('M62 72L100 120M200 66L160 124M104 224L108 150', '#301828', 5, { opacity: 0.6 });

// --- a reel of parchment -------------------------------------------------------------------------------------------

const reel = (): Svg => {
  // Leaves 5 units free on each side of 160 by 452. The two lines at 152 and 300 part the height
  // into three almost equal fields of 147, 148 and 147.
  const d = box(5, 5, 150, 442, 20);
  return (
    ink(d, 10, { filter: shadow(6, 8, 0.5) }) +
    path(d, { fill: lin(['#1c4a5c', '#0c2438', '#1c4a5c']) }) +
    each(2, (i) => line(`M20 ${152 + i * 148}H140`, '#6af0e0', 2, { opacity: 0.35 })) +
    metalEdge(d, 6)
  );
};

// --- a carnival of little stages ------------------------------------------------------------------------------------

const velvet: Tones = ['#ff7a8a', '#d0143c', '#5c0420'];
/** The curtain is up, and the light is on. */
const booth = (): Svg =>
  solid([
    { d: box(10, 10, 236, 236, 34), c: gold, soft: 6 },
    { d: box(28, 28, 200, 200, 20), c: ['#2a0c4c', '#43146c', '#8a2c8c'], soft: 3, seam: 5 },
  ]) +
  path('M128 30L214 214H42z', {
    fill: lin([
      ['#fff2b0', 0, 0.55],
      ['#fff2b0', 1, 0.08],
    ]),
  }) +
  each(4, (side) =>
    group(
      { transform: `rotate(${side * 90} 128 128)` },
      each(5, (i) => path(oval(48 + i * 40, 19, 6), { fill: '#fffbe0' })),
    ),
  );
/**
 * Six folds of 36 units cover 20 to 236, more than the opening of the booth, which goes from 28 to
 * 228. Each is shaded across its width, so it looks round, and every other one is 8 shorter, for
 * an uneven hem. The valance comes after the folds to hide their upper ends at 40, and the star
 * lies on top.
 */
const curtain = (): Svg =>
  solid(
    [
      ...[0, 1, 2, 3, 4, 5].map((fold) => ({
        d: `M${20 + fold * 36} 40H${56 + fold * 36}V${226 - (fold % 2) * 8}H${20 + fold * 36}z`,
        c: velvet,
        dir: [0, 0, 1, 0.1] as const,
        soft: 4,
      })),
      { d: 'M16 22H240V58Q212 88 184 58Q156 88 128 58Q100 88 72 58Q44 88 16 58z', c: ['#ffb0a0', '#e82848', '#8a0828'], seam: 6, soft: 5 },
      { d: star(128, 142, 5, 40, 18), c: gold, seam: 6, soft: 4 },
    ],
    { line: 8 },
  );
/** A dark board between two neon tubes. */
const marquee = (): Svg => {
  // One tube as three strokes on the same path, from wide and faint to thin and white. In another
  // order the glow would dull the bright core.
  const tube = (inset: number, colour: string, glow: string) => {
    // The radius shrinks as the inset grows, 42 at 12 and 28 at 26, so the corners of both tubes
    // share one centre, 54 from each edge, and the gap stays even around the bend.
    const d = box(inset, inset, 240 - 2 * inset, 240 - 2 * inset, 54 - inset);
    return line(d, glow, 14, { opacity: 0.35 }) + line(d, colour, 6) + line(d, '#ffffff', 2);
  };
  // The backing follows the same rule with 48 at 6. All bends end 54 units from the edge, inside
  // the 70 that `slice` sets aside at each side, so stretching the board leaves its corners in
  // shape.
  return (
    path(box(6, 6, 228, 228, 48), { fill: '#1c0838', opacity: 0.88 }) + tube(12, '#ff5ac8', '#ff2aa8') + tube(26, '#5ae0ff', '#1ab0ff')
  );
};

/**
 * The numbered pictures take their names from positions: `case-2` and `open-2` both use the third
 * entry of `leather`, so reordering it changes them together. Pictures with `-upright` are drawn
 * anew for a tall screen, and the sizes given here have to agree with those inside the functions,
 * as 640 by 1040 for the altar. A board with voices has `boardVoices` of them; its scene can ask
 * for no more. The order of `stars` matters as well, since `reveals` gives the first name the most
 * and highest notes.
 */
export default [
  art('BonusLuggage', {
    pictures: {
      ...worldOf(626, 'alps', 'blue noon'),
      ...drawEach(Object.fromEntries(leather.entries()), 'case-', (face) => drawing(216, 184, () => closedCase(face), { over: 14 })),
      ...drawEach(Object.fromEntries(leather.entries()), 'open-', (face) => drawing(216, 184, () => openCase(face), { over: 14 })),
      trolley: drawing(980, 170, trolley, { over: 14, maxScale: 1.5 }),
      jackpot: symbolDrawing(250, symbols.crown),
      hero: icon('luggage', 290),
    },
    songs: { music: songIn('alps', 626, 120) },
    sounds: {
      clasp: effect(0.5, -21, (into) => (clink(into, { note: 76 }), thump(into, { note: 54, at: 0.06 }))),
      clasps: effect(1, -19, (into) => run(into, [74, 77, 79, 82, 84, 86], 0.07, clink)),
    },
  }),
  art('PickBonus/Seam', {
    pictures: {
      ...worldOf(512, 'cave', 'ember red'),
      ...drawEach(
        { diamond: symbols.diamond, ruby: symbols.ruby, sapphire: symbols.sapphire, emerald: symbols.emerald },
        'feature-',
        (draw) => symbolDrawing(150, draw),
      ),
      closed: symbolDrawing(170, rock),
      seam: drawing(1760, 430, seam, { maxScale: 1 }),
      'seam-upright': drawing(620, 900, uprightSeam, { maxScale: 1 }),
      pickaxe: symbolDrawing(290, symbols.pickaxe),
      lantern: symbolDrawing(150, symbols.lantern),
      hero: symbolDrawing(290, symbols.diamond),
    },
    songs: { music: songIn('cave', 512) },
    sounds: { ...reveals(['diamond', 'ruby', 'sapphire', 'emerald'], bell) },
  }),
  art('BonusJackpots', {
    pictures: Object.fromEntries((['grand', 'major', 'minor', 'mini'] as const).map((name) => [name, symbolDrawing(220, symbols[name])])),
  }),
  jackpotBoard('BonusTavern', [468, 'castle', 'amber lamplight', { horizon: 'high', isNear: false }], () => noto('beer-mug'), pluck, {
    ...onShelves,
  }),
  jackpotBoard('BonusDolls', [638, 'workshop', 'red hearth'], doll, mallet, onShelves),
  jackpotBoard(
    'BonusCandles',
    [547, 'manor', 'burgundy candlelight'],
    () => noto('candle'),
    bell,
    { ...onShelves, saucer: drawing(150, 150, saucer, { over: 8 }) },
    voices(bell),
  ),
  jackpotBoard('BonusMasks', [697, 'jungle', 'emerald morning'], symbols.mask, mallet, {
    slab: drawing(150, 150, slab, { over: 8 }),
    altar: drawing(1000, 720, () => altar(false), { over: 12, maxScale: 1.5 }),
    'altar-upright': drawing(640, 1040, () => altar(true), { over: 12, maxScale: 1.5 }),
  }),
  jackpotBoard(
    'BonusHive',
    [400, 'meadow', 'golden afternoon'],
    () => noto('honey-pot'),
    reed,
    { ...onCords, cell: drawing(150, 150, cell, { over: 8 }) },
    voices(reed),
  ),
  jackpotBoard('BonusAcorns', [376, 'forest', 'summer sunbeams'], () => noto('chestnut'), pluck, {
    hero: icon('chipmunk', 290),
    bush: drawing(1000, 600, () => bush(1000, 600), { over: 16, maxScale: 1.5 }),
    'bush-upright': drawing(690, 930, () => bush(690, 930), { over: 16, maxScale: 1.5 }),
  }),
  jackpotBoard('BonusLobsters', [447, 'harbour', 'bright noon'], lobsterPot, mallet, {
    ...onShelves,
    hero: icon('lobster', 290),
  }),
  art('BonusPirates', {
    pictures: {
      ...worldOf(553, 'harbour', 'red sunset'),
      ...onShelves,
      chest: symbolDrawing(160, () => chest(false)),
      coins: symbolDrawing(160, () => chest(true)),
      silver: icon('2nd-place-medal', 140),
      gold: icon('skull-and-crossbones', 140),
      parrot: symbolDrawing(240, symbols.parrot),
      captain: icon('pirate-flag', 290),
    },
    songs: { music: songIn('harbour', 552, 124) },
    sounds: {
      silver: effect(0.9, -19, (into) => run(into, [79, 83, 86, 91], 0.07, clink)),
      cannon: effect(
        0.9,
        -17,
        (into) => (crash(into, { length: 0.7, band: 1400, cutTo: 700 }), mallet(into, { note: 64, length: 0.3, at: 0.04 })),
      ),
    },
  }),
  art('BonusCarnival', {
    pictures: {
      ...worldOf(454, 'city', 'crimson night', { horizon: 'high' }), // half of the moon would peep out
      ...drawEach(Object.fromEntries(stars.map((name) => [name, symbols[name]])), 'feature-', (draw) =>
        symbolDrawing(290, () => at(18, 20, 0.86, draw())),
      ),
      closed: symbolDrawing(150, curtain),
      booth: symbolDrawing(150, booth),
      marquee: drawing(240, 240, marquee, { slice: [70, 70, 70, 70] }),
    },
    songs: { music: songIn('city', 454, 116) },
    sounds: {
      ...reveals(stars, pluck),
    },
  }),
  art('BonusAlpineBells', {
    pictures: {
      ...worldOf(495, 'alps', 'rose dawn'),
      bell: symbolDrawing(200, symbols.bell),
      ...onCords,
      ...onShelves,
      beam: drawing(1180, 70, () => beam(1180, 70), { over: 12, maxScale: 1.5 }),
      ...drawEach({ 1: 'goat', 2: 'eagle', 3: 'white-flower', 4: 'cheese-wedge', 5: 'snow-capped-mountain' }, 'icon-', (name) =>
        icon(name, 290),
      ),
    },
    songs: { music: songIn('alps', 495, 96) },
    sounds: {
      ring: effect(1.4, -18, (into) => (bell(into, { note: 67 }), bell(into, { note: 67, at: 0.3 }), bell(into, { note: 72, at: 0.6 }))),
    },
  }),
  art('GameFieldPickBonus_Quillmoor', {
    pictures: {
      ...worldOf(559, 'pond', 'blue moonlight'),
      reel: drawing(160, 452, reel, { over: 16, maxScale: 1.5 }),
      feather: icon('feather', 140),
      frog: icon('frog', 150),
      hero: icon('feather', 290),
    },
    songs: { music: songIn('pond', 559, 92) },
    sounds: {
      scratch: effect(0.6, -20, (into) => run(into, [72, 79, 84], 0.07, pluck)),
    },
  }),
];
