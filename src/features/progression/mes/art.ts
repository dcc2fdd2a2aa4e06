import { noto } from '../../../../assets/draw/noto.ts';
import { oval } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { at } from '../../../../assets/draw/svg.ts';
import { art, icon, symbolDrawing } from '../../../../assets/package.ts';

const pearl = () => solid([{ d: oval(128, 128, 92), c: ['#ffffff', '#f4e8ff', '#a89ae0'], round: true }], { line: 11 });
/** An open shell full of them. */
const catchOfTheDay = () =>
  at(14, 62, 0.88, noto('oyster')) + at(88, 8, 0.34, pearl()) + at(42, 40, 0.22, pearl()) + at(168, 36, 0.26, pearl());

export default [
  art('MES/Token', { pictures: { pearl: symbolDrawing(96, () => pearl()), shell: icon('oyster', 160) } }),
  // Without pictures: a machine loads its scene, and not the arena.
  art('MES/Popups', {}),
  art('MES', {
    pictures: {
      hero: symbolDrawing(332, () => catchOfTheDay()),
      reef: icon('coral', 200),
      spins: icon('slot-machine', 96),
      wins: icon('trophy', 96),
      'big-wins': icon('party-popper', 96),
      'free-spins': icon('admission-tickets', 96),
    },
  }),
];
