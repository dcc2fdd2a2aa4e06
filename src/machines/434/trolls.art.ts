import { oval } from '../../../assets/draw/shapes.ts';
import { solid, type Piece } from '../../../assets/draw/solid.ts';
import { at, ink, path, type Svg } from '../../../assets/draw/svg.ts';

type Tones = readonly [light: string, middle: string, dark: string];
const HORN: Tones = ['#fff6dc', '#e8cc94', '#9a7440'];

/** The other half of what lies left of the middle. */
const mirrored = (piece: Piece): Piece[] => [piece, { ...piece, transform: 'translate(256 0) scale(-1 1)' }];

/** The head of a troll with a nose like a turnip. What it wears tells where it lives. */
const troll = (skin: Tones, behind: readonly Piece[], worn: readonly Piece[]): Svg =>
  at(
    8,
    8,
    0.94,
    solid([
      ...behind,
      ...mirrored({ d: 'M62 116Q24 74 6 84Q4 130 58 156z', c: skin, soft: 4 }),
      { d: 'M128 42C188 42 208 90 206 138C204 204 172 236 128 236C84 236 52 204 50 138C48 90 68 42 128 42z', c: skin, soft: 8 },
      { d: 'M74 190Q128 218 182 190Q174 224 128 224Q82 224 74 190z', c: ['#7a1c34', '#4a0c22', '#2a0414'], soft: 2, seam: 4 },
      ...mirrored({ d: 'M90 206Q84 176 94 164Q108 182 108 208z', c: HORN, soft: 2, seam: 4 }),
      ...mirrored({ d: oval(92, 116, 21, 22), c: ['#ffffff', '#fff6c8', '#e0c070'], soft: 2, seam: 5 }),
      {
        d: 'M128 112C150 112 164 146 164 162C164 184 148 192 128 192C108 192 92 184 92 162C92 146 106 112 128 112z',
        c: skin,
        round: true,
        seam: 5,
      },
      ...worn,
    ]),
    ink(oval(98, 120, 8, 10) + oval(158, 120, 8, 10)),
    path(oval(95, 116, 3) + oval(155, 116, 3), { fill: '#fff' }),
  );

const brows = (c: Tones) => mirrored({ d: 'M60 86Q92 74 120 104L114 114Q88 96 62 104z', c, soft: 3, seam: 4 });

const weed: Tones = ['#8ae05a', '#3a9a3a', '#125a2a'];
export const riverTroll = (): Svg =>
  troll(
    ['#8ae8ff', '#2a9ad0', '#0e4a86'],
    [],
    [
      {
        d: 'M40 128Q30 26 128 18Q226 26 216 128Q204 128 200 96Q190 118 176 82Q164 96 154 70Q140 92 128 66Q112 92 102 70Q92 98 80 82Q66 118 56 96Q52 128 40 128z',
        c: weed,
        soft: 5,
        seam: 5,
      },
      {
        d: 'M128 62C152 62 168 46 170 24Q150 32 142 26Q138 8 128 6Q118 8 114 26Q106 32 86 24C88 46 104 62 128 62z',
        c: ['#ffd0e8', '#ff7ab8', '#b02a70'],
        soft: 4,
        seam: 5,
      },
    ],
  );

const hair: Tones = ['#c05a2a', '#8a3414', '#4a1608'];
export const bridgeTroll = (): Svg =>
  troll(
    ['#c8e070', '#7aa834', '#3a6014'],
    [{ d: 'M34 176Q20 60 128 50Q236 60 222 176L206 204L50 204z', c: hair, soft: 6 }],
    [
      ...brows(hair),
      { d: 'M46 82Q60 16 128 14Q196 16 210 82Q128 54 46 82z', c: ['#e8ecf4', '#98a0b4', '#4a5268'], soft: 6, seam: 5 },
      { d: 'M34 78Q128 40 222 78L218 98Q128 62 38 98z', c: ['#ffe08a', '#e89a20', '#8a4a08'], soft: 4, seam: 5 },
    ],
  );

const fur: Tones = ['#ffffff', '#dce8fa', '#94a8d0'];
export const mountainTroll = (): Svg =>
  troll(
    ['#d8b8ff', '#8a6ad8', '#40288a'],
    [
      ...mirrored({ d: 'M74 74Q22 62 26 6Q52 38 104 40z', c: HORN, soft: 5 }),
      {
        d: 'M128 30Q208 30 222 96L246 120L228 136L248 168L222 178L228 212L194 212L180 242L152 230L128 250L104 230L76 242L62 212L28 212L34 178L8 168L28 136L10 120L34 96Q48 30 128 30z',
        c: fur,
        soft: 6,
      },
    ],
    [...brows(fur), { d: 'M54 96Q62 34 128 30Q194 34 202 96L176 76L160 94L142 70L128 90L114 70L96 94L80 76z', c: fur, soft: 5, seam: 5 }],
  );
