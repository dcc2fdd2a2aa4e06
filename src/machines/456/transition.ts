import { type Cell, cells, type Grid, keyOf, type Spin } from '../../machine/answer.ts';
import { iconIn } from '../../machine/kit/detectors.ts';
import { flyCopies } from '../../machine/kit/flying-icons.ts';
import { changes, undoChanges } from '../../machine/kit/wilds.ts';
import { feature } from '../../machine/machine.ts';
import { playOnce, replaceIcon } from '../../machine/screen.ts';
import { par } from '../../runtime/steps.ts';

const [redScooter, blueScooter] = [1, 12];
export const scooters: readonly number[] = [redScooter, blueScooter];
/** By reel. All of these but the last must show one. */
const transitionIcons: Readonly<Record<number, readonly number[]>> = { 0: scooters, 1: scooters, 2: scooters };
/** What a scooter leaves behind where it has stood. */
export const lowIcons: Readonly<Record<number, number>> = { [redScooter]: 10, [blueScooter]: 11 };

export const channel = 'ScooterPiazzaTransitionChanel';
export const shadowScene = 'slot/popups/Shadow/scene.object';
export const glintScene = 'slot/popups/Glint/scene.object';
export const street = 'street';

export const hasTransitionIcons = (grid: Grid): boolean => {
  const reels = Object.entries(transitionIcons);
  return reels.every(([reel, icons]) => Number(reel) === reels.length - 1 || grid[Number(reel)]!.some((icon) => icons.includes(icon)));
};

/** The scooters start before free spins, and wherever the first reels show some. */
export const isTransition = (spin: Spin): boolean =>
  spin.freeSpins.first || (spin.was === 'spin' && hasTransitionIcons(undoChanges(spin.fields[0]!, spin, 0)));

/** What has become of icons, and whether a line runs through them now. */
export const iconReplacementInfo = (spin: Spin) =>
  changes(spin).map((change) => ({
    ...change,
    hasWinLine: spin.lines.some(({ lineId, positions }) => lineId > 0 && positions.includes(keyOf(change.position))),
  }));

/** Those that win something by themselves have to be seen with it. */
const isInWin = ({ combinations }: Spin, cell: Cell): boolean => combinations.some(({ positions }) => positions.includes(keyOf(cell)));

/** Scooters drive off over the piazza. Beneath them lie other symbols, and those that win shine up. */
export const transition = feature({
  when: isTransition,
  model: (spin) => ({ left: iconReplacementInfo(spin), untold: cells(spin, ...scooters) }),
  play: {
    afterReelsStop: ({ left, untold }, m) => {
      const from = [...left.map(({ position }) => position), ...untold].map(keyOf);
      const gone = untold.filter((cell) => !isInWin(m.spin, cell));
      return [
        () => m.channels.add(channel, par(playOnce(shadowScene, 'show'), flyCopies(from, street))),
        left.map(({ position, toIcon }) => replaceIcon(position, toIcon)),
        gone.map((cell) => replaceIcon(cell, lowIcons[iconIn(m.spin, cell)]!)),
      ];
    },
    beforeWinLines: ({ left }) =>
      par(...left.filter(({ hasWinLine }) => hasWinLine).map(({ position }) => playOnce(glintScene, 'show', { on: keyOf(position) }))),
    // The symbols that have won the series are cheered only when everybody has driven off.
    freeSpinsBegin: (_, { channels }) => channels.finished(channel),
    idleEntering: (_, { channels }) => channels.finished(channel),
  },
  brings: { stops: [undoChanges], scatterIcons: scooters, pictures: { [blueScooter]: '456-blue-scooter' } },
});
