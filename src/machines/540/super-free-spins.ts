import { cells, keyOf } from '../../machine/answer.ts';
import { lastActiveReel } from '../../machine/kit/reel-selector.ts';
import { feature } from '../../machine/machine.ts';
import { progressive } from '../../machine/progressive.ts';
import { flight, play, set, text } from '../../machine/screen.ts';

export const coin = 17;
export const coinsNeeded = 20;
export const progressBar = 'SuperFSProgressBar';
export const flyScene = 'slot/popups/FlyIcon/scene.object';
/** With all five reels. */
export const highestLevel = 4;
const progressiveId = 0;
const superFSModeId = 1;

/** With all reels awake, stars fly into the bar. A full one brings free spins at a higher stake. */
export const superFreeSpinCoins = feature({
  model: (spin) => {
    const { progress, size, isJustFinished } = progressive(spin, progressiveId);
    const full = size || coinsNeeded;
    const show = (level: number) => [text(`${progressBar}.value`, `${level}/${full}`), text(`${progressBar}.level`, level / full)];
    return {
      spin,
      found: spin.was === 'spin' ? cells(spin, coin).map(keyOf) : [],
      show,
      reached: isJustFinished ? full : progress,
      progress,
    };
  },
  play: {
    init: ({ show, progress }, { host, entries, screen }) => {
      const wake = (level: number) => screen.set(progressBar, level === highestLevel ? 'awake' : 'asleep');
      host.on(entries.changes(lastActiveReel), wake);
      return [show(progress), () => wake(entries.get(lastActiveReel))];
    },
    beforeWinLines: ({ found, show, reached }, { entries }) =>
      found.length > 0 &&
      entries.get(lastActiveReel) === highestLevel && [
        found.map((cell) => [
          play(cell, 'win'),
          set(cell, 'default'),
          flight(flyScene, { from: cell, to: `${progressBar}.SuperFSCoin`, ms: 420, before: 'show' }),
        ]),
        play(`${progressBar}.SuperFSCoin`, 'show'),
        show(reached),
      ],
    freeSpinsBegin: ({ spin, show }) => spin.freeSpins.first && spin.freeSpins.mode === superFSModeId && show(0),
    idleEntered: ({ show, progress }) => show(progress),
  },
  takes: [coin],
});
