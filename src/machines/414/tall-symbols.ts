import type { Grid } from '../../machine/answer.ts';
import { feature } from '../../machine/machine.ts';
import { bigIcon } from '../../machine/reels/tiles.ts';

/** The best symbol, and the icons as which two or three of it below each other are seen. */
export const hero = 3;
const tall: Readonly<Record<number, number>> = { 2: 59, 3: 60 };
const bigIcons = Object.entries(tall).map(([rows, icon]) => bigIcon(icon, Number(rows), { onlyWhole: true }));
/** By what the reels draw in their place. */
export const tallPictures = Object.fromEntries(bigIcons.map(({ complexIndex, rows }) => [complexIndex, `tall-${rows}`]));

const grown = (reels: Grid): Grid =>
  reels.map((lines) => {
    const first = lines.indexOf(hero);
    const rest = lines.slice(first);
    const end = rest.findIndex((icon) => icon !== hero);
    const height = end < 0 ? rest.length : end;
    const icon = first < 0 ? undefined : tall[height];
    return icon === undefined ? lines : lines.map((each, line) => (line >= first && line < first + height ? icon : each));
  });

export const tallSymbols = feature({
  play: {},
  takes: Object.values(tall),
  brings: {
    bigIcons,
    stops: [grown],
    opening: [grown],
  },
});
