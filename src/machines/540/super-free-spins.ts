import { foundBySpin } from '../../machine/answer.ts';
import { entry } from '../../machine/entries.ts';
import { lastActiveReel } from '../../machine/kit/reel-selector.ts';
import { feature } from '../../machine/machine.ts';
import { progressive, progressiveState } from '../../machine/progressive.ts';
import { flight, play, set, setText } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import type { Step } from '../../runtime/steps.ts';

export const coin = 17;
export const coinsNeeded = 20;
export const progressBar = 'SuperFSProgressBar';
export const flyScene = 'slot/popups/FlyIcon/scene.object';
/** With all five reels. */
export const highestLevel = 4;
const progressiveId = 0;
export const superFSModeId = 1;

/** In the bar. Where the server tells no progressive, the stars that arrive are counted. */
const stars = entry('stars', 0);

const show: Step<Slot> = ({ entries, spin }) => {
  const [level, full] = [entries.get(stars), progressive(spin, progressiveId).size || coinsNeeded];
  return [setText(`${progressBar}.value`, `${level}/${full}`), setText(`${progressBar}.level`, level / full)];
};
const showTold: Step<Slot> = ({ entries, spin }) => [
  () => progressiveState(spin, progressiveId) && entries.set(stars, progressive(spin, progressiveId).progress),
  show,
];

/** With all reels awake, stars fly into the bar. A full one leads to a wheel of free spins at a higher stake. */
export const superFreeSpinCoins = feature({
  model: (spin) => ({ spin, found: foundBySpin(spin, coin) }),
  play: {
    init: (_, { host, entries, screen }) => {
      const wake = (level: number) => screen.set(progressBar, level === highestLevel ? 'awake' : 'asleep');
      host.on(entries.changes(lastActiveReel), wake);
      return [showTold, () => wake(entries.get(lastActiveReel))];
    },
    beforeWinLines: ({ spin, found }, { entries }) => {
      const { size, isJustFinished, progress } = progressive(spin, progressiveId);
      const full = size || coinsNeeded;
      const counted = progressiveState(spin, progressiveId) ? progress : Math.min(entries.get(stars) + found.length, full);
      return (
        found.length > 0 &&
        entries.get(lastActiveReel) === highestLevel && [
          found.map((cell) => [
            play(cell, 'win'),
            set(cell, 'default'),
            flight(flyScene, { from: cell, to: `${progressBar}.SuperFSCoin`, ms: 420, before: 'show' }),
          ]),
          play(`${progressBar}.SuperFSCoin`, 'show'),
          () => entries.set(stars, isJustFinished ? full : counted),
          show,
        ]
      );
    },
    freeSpinsBegin: ({ spin: { freeSpins } }, { entries }) =>
      freeSpins.first && freeSpins.mode === superFSModeId && [() => entries.set(stars, 0), show],
    idleEntered: () => showTold,
  },
  takes: [coin],
});
