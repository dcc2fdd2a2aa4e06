import { type Spin, cells, keyOf } from '../../machine/answer.ts';
import { range } from '../../runtime/numbers.ts';

/** Ghosts have icons of their own, in groups of so many for each kind of ghost. */
const [ghostsIconsThreshold, ghostsIconsPerGhostTypeThreshold, ghostsIconsDelta] = [20, 12, 19];
/** Those that bring free spins bring so many at most. */
export const fsGhostIconsThreshold = 4;
/** It only flits past while the reels spin. */
export const fakeGhost = 190;

const icons = range(ghostsIconsPerGhostTypeThreshold).map((i) => ghostsIconsThreshold + i);

/** What the coins on a ghost are multiplied by. */
export const iconIdToMultipliersMap: ReadonlyMap<number, number> = new Map(icons.map((icon) => [icon, icon - ghostsIconsDelta]));
export const cashGhostsIcons = icons;
/** By icon, so many more free spins. */
export const additionalFSIcons: ReadonlyMap<number, number> = new Map(
  range(fsGhostIconsThreshold).map((i) => [ghostsIconsThreshold + ghostsIconsPerGhostTypeThreshold + i, i + 1]),
);
export const ghostIcons = [...cashGhostsIcons, ...additionalFSIcons.keys()];

export const ghostsIn = (spin: Spin) =>
  cells(spin, ...ghostIcons).map((cell) => {
    const position = keyOf(cell);
    return { position, line: cell.line, coins: spin.values.find((each) => each.position === position)?.coins ?? 0 };
  });
