import { cellOf, cells, keyOf, type Spin } from '../../machine/answer.ts';
import { iconIn } from '../../machine/kit/detectors.ts';
import { flyCopies } from '../../machine/kit/flying-icons.ts';
import { feature } from '../../machine/machine.ts';
import { set } from '../../machine/screen.ts';

export const sweets = [20, 21];
const treasure = 'treasure';
export const sweetState = (icon: number): string => `sweet_${icon}`;

/** Copies of the sweets that have landed fly into the chest beside the reels. Respins show none. */
export const flyingSweets = feature({
  play: {
    afterReelsStop: (spin: Spin) => {
      const found = spin.was === 'respin' ? [] : cells(spin, ...sweets).map(keyOf);
      const textsFor = (cell: string) => ({ sweet: { state: sweetState(iconIn(spin, cellOf(cell))) } });
      return found.length > 0 && [flyCopies(found, treasure, { textsFor }), set(treasure, 'collect')];
    },
  },
  takes: sweets,
  rules: { icons: { icons: sweets, to: treasure } },
});
