import { songIn } from '../../../../assets/faces/song.ts';
import { art, drawing, icon, symbolDrawing } from '../../../../assets/package.ts';
import { bell, reed, run, thump } from '../../../../assets/sounds/instruments.ts';
import { effect } from '../../../../assets/sounds/track.ts';
import { worldOf } from '../../look/world.art.ts';
import { cabinet, door, gems, openRoom } from './safes.drawings.ts';

export const safes = art('RoundSafes', {
  pictures: {
    ...worldOf(40, 'vault', 'royal blue', { isNear: true }),
    door: symbolDrawing(290, door),
    room: symbolDrawing(290, openRoom),
    cabinet: drawing(1000, 384, () => cabinet(1000, 384), { over: 14, maxScale: 1.5 }),
    'cabinet-narrow': drawing(910, 600, () => cabinet(910, 600), { over: 14, maxScale: 1.5 }),
    'cabinet-upright': drawing(620, 790, () => cabinet(620, 790), { over: 14, maxScale: 1.5 }),
    win: symbolDrawing(146, gems),
    lose: icon('police-car-light', 146),
    left: icon('police-car-light', 128),
    hero: symbolDrawing(290, gems),
  },
  songs: { music: songIn('vault', 40, 92) },
  sounds: {
    unlock: effect(1.1, -17, (into) => (thump(into, { note: 46 }), run(into, [67, 72, 79], 0.1, bell, { at: 0.2 }))),
    lose: effect(0.9, -19, (into) => run(into, [76, 70, 76, 70], 0.16, reed, { length: 0.15 })),
  },
});
