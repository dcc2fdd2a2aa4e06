import type { Tones } from '../../../../assets/draw/colours.ts';
import { box } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { songIn } from '../../../../assets/faces/song.ts';
import { art, drawing, icon } from '../../../../assets/package.ts';
import { bell, reed, run } from '../../../../assets/sounds/instruments.ts';
import { effect } from '../../../../assets/sounds/track.ts';
import { worldOf } from '../../look/world.art.ts';

const wood: Tones = ['#f0b878', '#b06c38', '#643414'];
/** Where guests leave their luggage: each shelf by its upper edge. */
const rack = (width: number, height: number, ...shelves: number[]) =>
  drawing(
    width,
    height,
    () =>
      solid(
        [
          { d: box(6, 6, width - 12, height - 12, 26), c: wood, soft: 8 },
          { d: box(26, 26, width - 52, height - 52, 12), c: ['#6c3450', '#341430'], seam: 8 },
          ...shelves.map((y) => ({ d: box(20, y, width - 40, 20, 6), c: wood, soft: 5, seam: 6 })),
        ],
        { line: 12 },
      ),
    { over: 14, maxScale: 1.5 },
  );

export const hotel = art('RoundHotel', {
  pictures: {
    ...worldOf(275, 'hotel', 'violet dusk'),
    rack: rack(1010, 400, 172, 344),
    'rack-narrow': rack(910, 600, 175, 359, 543),
    'rack-upright': rack(620, 790, 178, 362, 546, 730),
    door: icon('door', 290),
    closed: icon('luggage', 150),
    room: icon('bed', 290),
    win: icon('money-bag', 146),
    lose: icon('socks', 146),
    left: icon('bellhop-bell', 128),
    hero: icon('bellhop-bell', 290),
  },
  songs: { music: songIn('city', 275, 104) },
  sounds: {
    unlock: effect(1, -17, (into) => run(into, [88, 88], 0.18, bell)),
    lose: effect(0.8, -19, (into) => run(into, [62, 58], 0.16, reed, { length: 0.2 })),
  },
});
