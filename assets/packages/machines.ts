/** What machines are made of: the symbols that they share, and a world for each theme. */
import { background } from '../draw/background.ts';
import { streak } from '../draw/light.ts';
import { at, group } from '../draw/svg.ts';
import { symbols } from '../draw/symbols.ts';
import { reel, reelFrame, reelShade } from '../draw/ui/reels.ts';
import { bar, field, panel, popup } from '../draw/ui/surfaces.ts';
import type { Drawing, Drawings, Package } from '../package.ts';
import { type Theme, themes } from '../themes.ts';

/** Units of a symbol in a cell of 150 × 138. */
const symbolSize = 134;
const scale = symbolSize / 256;
/** The same symbol, smeared by the speed of its reel. */
const smeared = (draw: () => string): Drawing => ({
  size: [symbolSize, symbolSize],
  draw: () => group({ filter: streak(11.5) }, at(0, 0, scale, draw())),
  over: 44,
  detail: 0.5,
});

const symbolPictures: Drawings = Object.fromEntries(
  Object.entries(symbols).flatMap(([name, draw]): [string, Drawing][] => [
    [`symbols/${name}`, { size: [symbolSize, symbolSize], draw: () => at(0, 0, scale, draw()), over: 8 }],
    [`symbols/${name}-blur`, smeared(draw)],
  ]),
);

const world = (theme: Theme): Drawings => {
  const { id } = theme;
  return {
    [`${id}/background`]: { size: [1600, 720], draw: () => background(theme, 1600, 720), over: 0 },
    [`${id}/background-upright`]: { size: [720, 1600], draw: () => background(theme, 720, 1600), over: 0 },
    [`${id}/reel-frame`]: { size: [64, 160], draw: () => reelFrame(theme, 64, 160), slice: [24, 24, 24, 24], over: 64 },
    [`${id}/reel`]: { size: [60, 180], draw: () => reel(theme, 60, 180, 54), slice: [20, 60, 20, 60], over: 0 },
    [`${id}/reel-shade`]: { size: [24, 220], draw: () => reelShade(theme, 24, 220, 84), slice: [8, 90, 8, 90], over: 0 },
    [`${id}/bar`]: { size: [24, 102], draw: () => bar(24, 102, theme, 'above'), slice: [4, 0, 4, 0] },
    [`${id}/bar-top`]: { size: [24, 70], draw: () => bar(24, 70, theme), slice: [4, 0, 4, 0] },
    [`${id}/panel`]: { size: [112, 112], draw: () => panel(112, 112, theme), slice: [40, 40, 40, 40] },
    [`${id}/popup`]: { size: [300, 240], draw: () => popup(300, 240, theme, 20), slice: [60, 60, 60, 60], over: 64 },
    [`${id}/field`]: { size: [40, 40], draw: () => field(40, 40, 13, 0.7), slice: [15, 15, 15, 15] },
  };
};

export const machinePackages: readonly Package[] = [
  { id: 'symbols', type: 'remote', pictures: symbolPictures },
  ...themes.map((theme): Package => ({
    id: `themes/${theme.id}`,
    type: 'remote',
    lazy: true,
    pictures: world(theme),
    sounds: [`music-${theme.id}`],
  })),
];
