import type { Grid } from '../../machine/answer.ts';
import { feature } from '../../machine/machine.ts';
import { bigIcon } from '../../machine/reels/tiles.ts';

const wild = 0;
/** The tractor is as high as the reels, and comes in and out of view. */
export const tractor = 13;
export const tractorRows = 3;

const long = bigIcon(tractor, tractorRows);

/** Until the first spin no wild is longer than the others: those with the highest number look like that with the lowest. */
export const withShortWilds =
  (wildIcons: readonly number[]) =>
  (icons: Grid): Grid => {
    const [long, short] = [Math.max(...wildIcons), Math.min(...wildIcons)];
    return icons.map((lines) => lines.map((icon) => (icon === long ? short : icon)));
  };

export const longWild = feature({
  play: {},
  brings: {
    wildIcons: [tractor],
    pictures: { [tractor]: 'tractor', [long.complexIndex]: 'long-tractor' },
    bigIcons: [long],
    opening: [(icons, { was, before }) => (was === 'start' && !before ? withShortWilds([wild, tractor])(icons) : icons)],
  },
});
