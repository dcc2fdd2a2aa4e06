/*
 * Registers the drawn pictures and the one sound of the arena under three names: a small logo, the
 * default set, and a night set with a popup background and two panels. Some pictures are drawn
 * with the shared party shapes, the rest are ready-made icons.
 */
import { at } from '../../../../assets/draw/svg.ts';
import { art, drawing, icon, symbolDrawing } from '../../../../assets/package.ts';
import { bell } from '../../../../assets/sounds/instruments.ts';
import { effect } from '../../../../assets/sounds/track.ts';
import { bunting, nightPanel, nightSky, pinata, spill } from './party.art.ts';

/**
 * The corners, rounded by 18 from an inset of 1.5, end at 19.5 and so lie within the slices of 24.
 */
const panel = (...tones: string[]) => drawing(96, 96, () => nightPanel(96, tones), { slice: [24, 24, 24, 24] });

export default [
  art('PrizeCrazeIcon', { pictures: { logo: symbolDrawing(96, () => at(-6, 10, 1.05, pinata())) } }),
  art('PrizeCraze', {
    pictures: {
      pinata: symbolDrawing(332, () => at(0, 6, 1, pinata() + spill())),
      bunting: drawing(860, 450, () => bunting(860, 450)),
      spins: icon('slot-machine', 96),
      wins: icon('trophy', 180),
      'big-wins': icon('party-popper', 96),
      'free-spins': icon('admission-tickets', 96),
      'coins-won': icon('money-bag', 150),
      levels: icon('glowing-star', 96),
      ended: icon('hourglass-done', 180),
    },
    sounds: { unlocked: effect(1.2, -20, (into) => [76, 80, 83, 88].forEach((note, i) => bell(into, { note, at: i * 0.09 }))) },
  }),
  art('PrizeCrazeNight', {
    pictures: {
      popup: drawing(860, 450, () => nightSky(860, 450)),
      section: panel('#1c0a50', '#0e0630'),
      mission: panel('#8a3ce0', '#44189c'),
    },
  }),
];
