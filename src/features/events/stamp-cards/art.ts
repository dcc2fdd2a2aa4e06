import { noto } from '../../../../assets/draw/noto.ts';
import { at } from '../../../../assets/draw/svg.ts';
import { art, drawEach, drawing, icon, symbolDrawing } from '../../../../assets/package.ts';
import { bell, brass, hat, mallet, run, sparkle, thump } from '../../../../assets/sounds/instruments.ts';
import { effect, play } from '../../../../assets/sounds/track.ts';
import { desk, seal, stamper, tile, tileColours, tileSize } from './stamps.art.ts';

export default [
  art('StampCards', {
    pictures: {
      ...drawEach(tileColours, 'tile-', (colour) => drawing(...tileSize, () => tile(colour), { over: 8 })),
      stamper: symbolDrawing(230, stamper),
    },
    sounds: {
      stamp: effect(0.5, -19, (into) => {
        thump(into, { level: 0.5 });
        play(into, { wave: 'noise', length: 0.1, fall: 6, band: 1500, level: 1 });
        mallet(into, { note: 64, level: 0.7 });
        play(into, { at: 0.08, wave: 'noise', length: 0.16, fall: 4, band: 2800, level: 0.4 });
      }),
      tick: effect(0.08, -29, (into) => hat(into, { level: 0.7 })),
      won: effect(1.5, -18, (into) => {
        run(into, [67, 71, 74, 79], 0.1, brass, { length: 0.3 });
        run(into, [79, 83, 86], 0.12, bell, { at: 0.4 });
        sparkle(into, 0.5, 0.8, 10);
      }),
    },
  }),
  art('StampCards/FreeStamps', {
    pictures: { desk: drawing(560, 250, () => desk(560, 250), { over: 0, maxScale: 1.5 }), stamper: symbolDrawing(210, stamper) },
    sounds: { gift: effect(0.9, -21, (into) => run(into, [72, 76, 79, 84], 0.08, mallet)) },
  }),
  art('StampCardsIndication', {
    pictures: { seal: symbolDrawing(110, seal), many: symbolDrawing(64, () => at(0, 0, 1, noto('sparkles'))) },
  }),
  art('StampCardsIndication/Info', {
    pictures: { letter: icon('shopping-bags', 96), stamp: symbolDrawing(96, stamper), gift: icon('wrapped-gift', 96) },
  }),
  art('stamp_card_mini_game', {}),
  art('stamp_card_reward', {}),
];
