/*
 * Draws the one picture of a cart: a wooden body under a metal rim, on two gold wheels with ink
 * hubs.
 */
import { COLOURS, INK, type Tones } from '../../../../assets/draw/colours.ts';
import { box, oval } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { path } from '../../../../assets/draw/svg.ts';
import { METAL } from '../../../../assets/draw/treasure.ts';
import { art, drawing } from '../../../../assets/package.ts';

const WOOD: Tones = ['#e8a868', '#a85a20', '#5e230b'];

/**
 * Everything is centred on x = 84, half the width of 168: the wheels at 52 and 116 lie 32 to
 * either side of it.
 */
const cart = () =>
  solid([
    { d: 'M14 22H154L138 78H30z', c: WOOD, soft: 4 },
    { d: box(6, 12, 156, 18, 7), c: METAL, soft: 2, seam: 3 },
    ...[52, 116].map((x) => ({ d: oval(x, 82, 18), c: COLOURS.gold.slice(0, 3), round: true as const, seam: 4 })),
  ]) + path(oval(52, 82, 5) + oval(116, 82, 5), { fill: INK });

export default art('ReelCarts', { pictures: { cart: drawing(168, 104, cart) } });
