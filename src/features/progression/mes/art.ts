/*
 * Draws the event's pictures and groups them with ready icons into named art entries. One shaded
 * pearl is the shared piece: it stands alone as the token, lies in small copies at the foot of the
 * shell in the hero picture, and takes darker tones for the night entry. The night water is a
 * gradient with glows of two alternating colours laid over it.
 */
import { halo } from '../../../../assets/draw/light.ts';
import { box, oval } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { at, each, lin, path } from '../../../../assets/draw/svg.ts';
import { oceanSymbols } from '../../../../assets/draw/symbols/ocean.ts';
import { art, drawing, icon, symbolDrawing } from '../../../../assets/package.ts';

/**
 * Other tones recolour the same circle and leave its outline as it is; a caller that passes none
 * gets the light pearl.
 */
const pearl = (tones = ['#ffffff', '#f4e8ff', '#a89ae0']) => solid([{ d: oval(128, 128, 92), c: tones, round: true }], { line: 11 });
/** An open shell, and more of them at its foot. */
const catchOfTheDay = () =>
  at(14, -8, 0.88, oceanSymbols.pearl()) + at(138, 156, 0.28, pearl()) + at(192, 180, 0.21, pearl()) + at(94, 182, 0.23, pearl());

/** Deep water, lit by a few lanterns. */
const nightWater = (width: number, height: number) =>
  path(box(0, 0, width, height), { fill: lin(['#4a34b4', '#1c0c60', '#0c0434']) }) +
  each(5, (i) => halo(60 + (i * width) / 5, 40 + ((i * 131) % height), 110, i % 2 ? '#ff8ad8' : '#6ae8ff', 0.4));

/**
 * The water's 780 by 280 is given twice, for the picture and for the box painted in it; change
 * both together.
 */
export default [
  art('MES/Token', { pictures: { pearl: symbolDrawing(96, () => pearl()), shell: symbolDrawing(160, oceanSymbols.pearl) } }),
  // Without pictures: a machine loads its scene, and not the arena.
  art('MES/Popups', {}),
  art('MES', {
    pictures: {
      hero: symbolDrawing(332, () => catchOfTheDay()),
      spins: icon('slot-machine', 96),
      wins: icon('trophy', 96),
      'big-wins': icon('party-popper', 96),
      'free-spins': icon('admission-tickets', 96),
    },
  }),
  art('MESNight', {
    pictures: {
      pearl: symbolDrawing(96, () => pearl(['#b8a0ff', '#5a3cb0', '#1c0c50'])),
      water: drawing(780, 280, () => nightWater(780, 280), { over: 0, maxScale: 1 }),
    },
  }),
];
