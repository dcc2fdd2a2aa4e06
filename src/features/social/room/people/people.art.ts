/**
 * The people of the rooms, cut out like paper dolls: head, body, arm and leg, each seen from the front and from behind. They look
 * to the right; the scene turns them round. Each part has a box of its own, and hangs at the point that `person.scene.ts` names.
 */

import { darker, lighter } from '../../../../../assets/draw/colours.ts';
import { box, oval, ring } from '../../../../../assets/draw/shapes.ts';
import { type Piece, solid } from '../../../../../assets/draw/solid.ts';
import { at, line, path, type Svg } from '../../../../../assets/draw/svg.ts';
import { drawing, type Drawings } from '../../../../../assets/package.ts';

/**
 * All that sets one person apart from another; the functions below draw every part from it. The
 * order in `front` counts: its first piece is taken out by `headFront` and lies behind the face,
 * except for the bearded look.
 */
interface Clothes {
  readonly skin: string;
  readonly hair: string;
  readonly top: string;
  /** Of collars, buttons and seams. */
  readonly trim: string;
  readonly legs: string;
  readonly shoes: string;
  /** The arms are bare below the sleeve. */
  readonly shortSleeves?: boolean;
  /**
   * Also colours the hips; without it they take the colour of the legs.
   */
  readonly skirt?: string;
  /** What grows or sits on the head, seen from the front and from behind; the skull is a ball of 30 round 0, 0. */
  readonly front: (look: Clothes) => readonly Piece[];
  readonly behind: (look: Clothes) => readonly Piece[];
  /** Drawn over the face. */
  readonly face?: (look: Clothes) => Svg;
  /** Drawn over the chest, whose middle is 0, 0. */
  readonly chest?: (look: Clothes) => Svg;
}

/**
 * From light to dark, with the colour itself in the middle.
 */
const tones = (colour: string) => [lighter(colour, 0.34), colour, darker(colour, 0.26)];
/**
 * `more` is spread last, so a look can add to the usual values or replace them, as with `{ seam: 2
 * }`.
 */
const piece = (d: string, colour: string, more: Partial<Piece> = {}): Piece => ({ d, c: tones(colour), soft: 2, high: 0.5, ...more });
/**
 * Callers spread it first and then override: `{ ...thick, line: 6 }` gives arms and legs a thinner
 * outline than the body.
 */
const thick = { line: 7, soft: 2, drop: false } as const;

/**
 * Lies round 0, 0 and reaches about 30 each way. Hair, caps, eyes and glasses use the same
 * coordinates, so changing the skull means changing them as well.
 */
const skull = 'M-27 -4C-28 -26 -12 -33 2 -32C20 -31 30 -18 29 0C28 18 18 31 2 31C-14 31 -26 18 -27 -4z';
/** All hair from behind, unless it hangs down. */
const mane = 'M-30 0C-32 -28 -14 -38 1 -37C20 -37 33 -24 32 -2C32 12 26 24 16 27L-14 27C-24 23 -30 12 -30 0z';

/**
 * The position counts: character 1 is the first entry, the picture names carry that number, and
 * `headFront` knows the bearded look by its index. An entry put in between would shift all that
 * follow.
 */
const looks: readonly Clothes[] = [
  {
    skin: '#e8a878',
    hair: '#4a2418',
    top: '#ffc21c',
    trim: '#ffffff',
    legs: '#2c78d8',
    shoes: '#f4f0ff',
    shortSleeves: true,
    // The bun comes first and so goes behind the skull; the fringe is painted over the face.
    front: ({ hair }) => [
      piece(oval(-8, -40, 15, 13), hair),
      piece('M-31 4C-36 -24 -16 -40 4 -38C24 -37 35 -20 30 -8C22 -10 12 -16 8 -24C2 -14 -14 -10 -20 -8C-21 0 -22 8 -25 13z', hair),
    ],
    behind: ({ hair }) => [piece(oval(4, -41, 16, 14), hair), piece(mane, hair)],
    // Six dots joined into one path, so that they share a single fill and opacity.
    chest: ({ trim }) =>
      path(
        [
          [-12, -8],
          [2, -14],
          [14, -4],
          [-4, 4],
          [10, 10],
          [-14, 13],
        ]
          .map(([x, y]) => oval(x!, y!, 3.2))
          .join(''),
        { fill: trim, opacity: 0.9 },
      ),
  },
  {
    skin: '#8a5434',
    hair: '#20141c',
    top: '#12a8a0',
    trim: '#7a3c14',
    legs: '#3a3058',
    shoes: '#c86a28',
    // The beard and then the hair. For this look both lie over the skull but under the eyes and
    // the mouth.
    front: ({ hair }) => [
      piece('M-24 4C-22 24 -8 38 8 37C22 36 29 22 29 6C24 12 18 12 14 10C6 14 -4 12 -10 6C-14 6 -20 0 -24 4z', hair),
      piece('M-30 2C-34 -26 -14 -38 4 -37C24 -36 33 -22 29 -11C16 -18 -2 -20 -16 -16C-20 -10 -22 -2 -24 6z', hair),
    ],
    behind: ({ hair }) => [piece(mane, hair)],
    // Two straps from the shoulders to the waist.
    chest: ({ trim }) => line('M-14 -24L-10 24M14 -24L12 24', trim, 5.5),
  },
  {
    skin: '#ffd0b0',
    hair: '#e8501c',
    top: '#2eb04a',
    trim: '#fff0a0',
    legs: '#ffd0b0',
    shoes: '#7a2c8c',
    skirt: '#8a3cd0',
    // The first piece is the long lock, which falls to y 42, below the chin at 31, and therefore
    // belongs behind the face.
    front: ({ hair }) => [
      piece('M-31 -6C-34 14 -38 30 -30 42C-20 46 -12 38 -14 24L-20 -6z', hair),
      piece('M-32 8C-36 -24 -16 -40 4 -38C26 -37 36 -18 31 2C28 -8 20 -18 8 -22C-4 -12 -14 -10 -22 -8C-22 2 -24 8 -26 16z', hair),
    ],
    // Takes the place of `mane`, which ends at 27, because this hair hangs down to 44.
    behind: ({ hair }) => [
      piece('M-31 0C-33 -28 -14 -38 1 -37C20 -37 34 -24 33 -2C33 18 32 32 26 44C14 50 -14 50 -24 44C-30 30 -31 12 -31 0z', hair),
    ],
    // Freckles, painted after the eyes and before the fringe.
    face: () =>
      path(
        [
          [8, 8],
          [14, 6],
          [22, 8],
          [-2, 9],
        ]
          .map(([x, y]) => oval(x!, y!, 1.2))
          .join(''),
        { fill: '#c8683c', opacity: 0.8 },
      ),
    // A seam down the front with three buttons beside it, at y -10, 2 and 14.
    chest: ({ trim }) => line('M3 -22L3 22', trim, 3) + path([-10, 2, 14].map((y) => oval(8, y, 2.4)).join(''), { fill: trim }),
  },
  {
    skin: '#ffc8a0',
    hair: '#f4f0f8',
    top: '#2444a8',
    trim: '#ffcf3f',
    legs: '#f8f4ff',
    shoes: '#28204c',
    // Side hair behind the face, then the moustache, the white cap, its dark band and the badge.
    // Later pieces cover earlier ones, so the badge has to stay last.
    front: ({ hair, trim }) => [
      piece('M-26 -2C-30 4 -28 14 -23 16L-20 -6z', hair),
      piece('M2 12C8 8 14 8 17 12C22 8 28 10 30 15C26 21 20 21 17 18C12 22 5 21 2 12z', hair),
      piece('M-31 -14C-38 -34 -20 -48 4 -47C26 -46 38 -36 33 -18C16 -24 -12 -24 -31 -14z', '#f8f6ff'),
      piece('M-30 -8C-16 -18 16 -20 34 -12L38 -6C24 -10 -10 -12 -28 -2z', '#1c2a60'),
      piece(oval(12, -25, 6, 6), trim, { seam: 3 }),
    ],
    // The cap follows the hair here too, so that it sits on top of it.
    behind: ({ hair }) => [
      piece(mane, hair),
      piece('M-33 -12C-38 -34 -20 -48 2 -47C24 -47 38 -34 35 -12C18 -6 -14 -6 -33 -12z', '#f8f6ff'),
      piece('M-34 -13C-18 -4 20 -4 36 -13L35 -5C20 3 -18 3 -33 -5z', '#1c2a60'),
    ],
    // The strings are joined in painting order: white shirt front, red tie upon it, then four
    // buttons.
    chest: ({ trim }) =>
      path('M-6 -24L4 -4L14 -24z', { fill: '#ffffff' }) +
      path('M2 -18L7 -18L6 -4L4 0L2 -4z', { fill: '#e8284c' }) +
      path(
        [
          [-6, 6],
          [10, 6],
          [-6, 16],
          [10, 16],
        ]
          .map(([x, y]) => oval(x!, y!, 2.8))
          .join(''),
        { fill: trim },
      ),
  },
  {
    skin: '#ffdcb8',
    hair: '#2a1c48',
    top: '#ff5a9c',
    trim: '#ffffff',
    legs: '#2a2448',
    shoes: '#3ce0d8',
    // The hair is the first piece, so the skull covers its inner part and it shows round the face.
    // The pink strand and the blue oval over the ear come on top.
    front: ({ hair }) => [
      piece(
        'M-32 20C-38 -26 -18 -41 4 -39C28 -38 38 -16 33 18C30 20 27 18 26 14L25 -10C12 -12 -6 -12 -18 -9L-18 22C-22 26 -29 25 -32 20z',
        hair,
      ),
      piece('M-17 -9C-18 -22 -12 -32 -4 -36C-8 -24 -8 -16 -7 -10z', '#ff6ac0', { seam: 0 }),
      piece(oval(-22, 0, 8, 11), '#18b8d8'),
    ],
    // From behind both blue ovals can be seen, at 31 and -30; from the front there is only one.
    behind: ({ hair }) => [
      piece('M-33 20C-37 -26 -16 -40 2 -39C24 -39 38 -22 34 20C18 30 -18 30 -33 20z', hair),
      piece(oval(31, 0, 7, 11), '#18b8d8'),
      piece(oval(-30, 0, 7, 11), '#18b8d8'),
    ],
    chest: ({ trim }) => line('M-4 -22q0 10 -2 16M10 -22q2 10 1 14', trim, 2.6) + path(box(-10, 8, 26, 12, 6), { fill: '#d83078' }),
  },
  {
    skin: '#b87848',
    hair: '#a8a0b8',
    top: '#f8742c',
    trim: '#ffe27a',
    legs: '#6a3cb0',
    shoes: '#f8c83c',
    // The petals come before the yellow middle, which covers their inner ends.
    front: ({ hair }) => [
      piece('M-32 6C-42 -20 -18 -42 4 -39C26 -40 40 -20 31 -4C26 -14 14 -20 4 -20C-8 -18 -16 -14 -21 -8C-21 2 -24 10 -28 12z', hair),
      ...ring(-19, -24, 5, 6.5).map(([x, y]) => piece(oval(x, y, 5), '#ff4a7c', { seam: 2 })),
      piece(oval(-19, -24, 4), '#ffe27a', { seam: 2 }),
    ],
    // This bun lies low on the back of the head and is painted over the hair, while that of the
    // first look stands up from behind it.
    behind: ({ hair }) => [piece(mane, hair), piece(oval(1, 18, 17, 13), hair)],
    // Glasses round the eyes that `features` puts at 9, -1 and 24, -1; if the eyes move, these
    // must move too.
    face: () => line(`${oval(9, -1, 8.5, 8)}${oval(25, -1, 6.5, 8)}M17 -2h2M0 -2h-16`, '#7a1c4c', 2.6),
    // The same zigzag twice, the second 11 lower.
    chest: ({ trim }) => line('M-20 2l7 -7l7 7l7 -7l7 7l7 -7l6 6M-20 13l7 -7l7 7l7 -7l7 7l7 -7l6 6', trim, 3.4),
  },
];

/** Eyes that look where they go, and a smile. */
const features = ({ skin, hair }: Clothes): Svg =>
  path(`${oval(9, -1, 5, 6.5)}${oval(24, -1, 4, 6.2)}`, { fill: '#ffffff' }) +
  path(`${oval(11, 0, 3.4, 4.6)}${oval(25, 0, 2.9, 4.4)}`, { fill: '#2b0a3d' }) +
  path(`${oval(12.2, -2, 1.3)}${oval(26, -2, 1.1)}`, { fill: '#ffffff' }) +
  line('M3 -11q6 -4 12 -1M21 -12q4 -2 7 1', darker(hair, 0.3), 2.8) +
  path(oval(19, 7, 3.4, 2.6), { fill: darker(skin, 0.16) }) +
  line('M9 14q7 7 15 1', '#8a1c3c', 2.8) +
  path(`${oval(2, 9, 5, 3.6)}${oval(27, 9, 2.6, 3.4)}`, { fill: '#ff5a6c', opacity: 0.32 });

/**
 * Painted from back to front: the piece behind the face, the skull, the features, what `face`
 * adds, and the other pieces with a thinner line. `front` must give at least one piece, since the
 * first is used without a check.
 */
const headFront = (look: Clothes): Svg => {
  const [under, ...over] = look.front(look);
  // Compares the object itself, not a property, so the bearded look has to stay second in `looks`.
  const isBeard = look === looks[1];
  // Long hair and buns lie behind the face, beards and caps before it.
  return isBeard
    ? solid([piece(skull, look.skin), under!, ...over], thick) + features(look)
    : solid([under!, piece(skull, look.skin)], thick) + features(look) + (look.face?.(look) ?? '') + solid(over, { ...thick, line: 5 });
};
/**
 * Sticks out to the left of the skull. `head-front` paints it before the head, so the skull hides
 * its inner edge.
 */
const ear = 'M-22 0C-29 -5 -32 4 -27 9C-24 12 -20 9 -20 4z';

const torso = 'M-19 -26C-8 -31 10 -31 20 -26C25 -12 24 10 22 25C8 31 -12 31 -23 25C-25 8 -25 -12 -19 -26z';
/**
 * Begins at y 12, well above the lower end of the torso at 25, so that the two overlap without a
 * gap.
 */
const skirtShape = 'M-21 12C-8 16 10 16 21 12L30 38C12 46 -14 46 -31 38z';

/**
 * The hips are painted over the lower edge of the torso, and the skirt, if there is one, over the
 * hips. From behind only the chest drawing is left out.
 */
const torsoOf = (look: Clothes, isBehind: boolean): Svg =>
  solid(
    [
      piece(torso, look.top),
      piece('M-24 18C-8 24 10 24 23 18L22 27C8 33 -12 33 -23 27z', look.skirt ?? look.legs, { seam: 2 }),
      ...(look.skirt ? [piece(skirtShape, look.skirt)] : []),
    ],
    thick,
  ) + (isBehind ? '' : (look.chest?.(look) ?? ''));

/** Hangs down from the shoulder at 0, 0. */
const armOf = ({ skin, top, shortSleeves }: Clothes): Svg =>
  solid(
    [
      piece(oval(1, 37, 7.5, 8), skin),
      piece('M-8 0C-8 -8 8 -8 8 0L7 32C4 36 -4 36 -6 32z', shortSleeves ? skin : top),
      ...(shortSleeves ? [piece('M-9 0C-9 -9 9 -9 9 0L8 15C3 18 -4 18 -9 15z', top, { seam: 2 })] : []),
    ],
    { ...thick, line: 6 },
  );

/** From the hip at 0, 0; the shoe points to the right. */
const legOf = ({ legs, shoes }: Clothes): Svg =>
  solid(
    [
      piece('M-10 -2C-8 -8 8 -8 10 -2L8 36C4 39 -4 39 -7 36z', legs),
      piece('M-9 33C-2 30 6 32 9 35C17 36 21 40 20 46C12 49 -2 49 -9 46C-11 42 -11 36 -9 33z', shoes),
    ],
    { ...thick, line: 6 },
  );

/**
 * `x` and `y` say where the part's own 0, 0 lies in its box. The arm's shoulder, for example, is
 * at 16, 14 in a box of 32 by 64. The scene hangs the part at that point, so the two must be
 * changed together.
 */
const part = (width: number, height: number, x: number, y: number, draw: () => Svg) =>
  drawing(width, height, () => at(x, y, 1, draw()), { over: 4 });

/**
 * The keys read like `1/head-front`, with numbers from 1. Six looks with six parts each give 36
 * pictures; arm and leg have one picture for both sides.
 */
export const peoplePictures: Drawings = Object.fromEntries(
  looks.flatMap((look, i) =>
    Object.entries({
      'head-front': part(92, 112, 42, 62, () => solid([piece(ear, look.skin)], { ...thick, line: 5 }) + headFront(look)),
      'head-back': part(92, 112, 46, 62, () => solid([piece(skull, look.skin), ...look.behind(look)], thick)),
      'body-front': part(76, 92, 38, 38, () => torsoOf(look, false)),
      'body-back': part(76, 92, 38, 38, () => torsoOf(look, true)),
      arm: part(32, 64, 16, 14, () => armOf(look)),
      leg: part(44, 66, 18, 12, () => legOf(look)),
    }).map(([name, drawn]) => [`${i + 1}/${name}`, drawn]),
  ),
);

/** One of them as a whole, standing, in a box of 150 by 186. */
export function figure(character: number): Svg {
  // Counts from 1. Unlike `buildPerson`, this has no look for type 0.
  const look = looks[character - 1]!;
  const limbs = [at(93, 92, 1, armOf(look)), at(83, 132, 1, legOf(look)), at(67, 134, 1, legOf(look))];
  // The order is the depth: one arm and both legs at the back, then body and head, and the other
  // arm in front of everything.
  return [...limbs, at(75, 114, 1, torsoOf(look, false)), at(76, 64, 1, headFront(look)), at(55, 94, 1, armOf(look))].join('');
}
