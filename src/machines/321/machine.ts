import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';
import { bigIcon } from '../../machine/reels/tiles.ts';
import { flowerBoxes } from './boxes.ts';

export const [tulip, hyacinth] = [2, 3];
const [longTulip, longHyacinth] = [tulip, hyacinth].map((icon) => bigIcon(icon, 3, { onlyWhole: true })) as [
  ReturnType<typeof bigIcon>,
  ReturnType<typeof bigIcon>,
];

/** Flowers grow as high as their row. */
export const m321 = machine(321, {
  bigIcons: [longTulip, longHyacinth],
  pictures: { [longTulip.complexIndex]: 'long-tulip', [longHyacinth.complexIndex]: 'long-hyacinth' },
  features: { flowerRows: {}, flowerBoxes, freeSpins: freeSpins({ count: 9 }), megaWin: megaWin() },
});
