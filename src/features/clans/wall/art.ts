/*
 * Makes the wall's pictures available under three names: the two message bubbles, one picture for
 * each sticker name, and four trade icons.
 */
import { art, drawing, icon, symbolDrawing } from '../../../../assets/package.ts';
import { bubble, bubbleSize, bubbleSlice, sticker } from './bubbles.art.ts';
import { stickers } from './sticker-names.ts';

/**
 * The side chooses both the tail's direction and the slice, so the wider margin of 36 (tail 16
 * plus 20) falls on the tail.
 */
const paper = (light: string, dark: string, side: 'left' | 'right') =>
  drawing(...bubbleSize, () => bubble(light, dark, side), { slice: bubbleSlice[side], over: 6 });

export default [
  art('Wall/MainVer2', {
    pictures: {
      bubble: paper('#ffffff', '#e6dcf8', 'left'),
      'bubble-own': paper('#d8ffb8', '#a4e486', 'right'),
    },
  }),
  art('Wall/Stickers', { pictures: Object.fromEntries(stickers.map((name) => [name, symbolDrawing(96, () => sticker(name))])) }),
  art('Wall/Trade', {
    pictures: {
      bomb: icon('bomb', 96),
      firecracker: icon('firecracker', 96),
      die: icon('game-die', 96),
      ticket: icon('admission-tickets', 96),
    },
  }),
];
