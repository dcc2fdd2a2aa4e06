import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { reelsJackpots } from '../../machine/kit/reels-jackpots.ts';
import { machine } from '../../machine/machine.ts';
import { jackpotIcon, jackpotSounds } from './jackpot-sounds.ts';
import { choice, mission, missionIn, modes, settings } from './missions.ts';

const win = 'slot/popups/freespins/win/sceneNoWin.object';

/** The band collects its music in free spins: the player chooses how much of it, and for what prize. */
export const m419 = machine(419, {
  fields: [{ reels: 5, rows: 3, firstLine: 0 }],
  pictures: { [settings.icon]: 'sheet', [jackpotIcon]: 'golden-horn' },
  lines: 'ways',
  icons: { wild: 2, scatter: 1, paying: [0, 4, 5, 6, 7, 8, 9, 10, 11, 13] },
  panel: { welcome: 'machine_ways_to_win' },
  features: {
    reelsJackpots: reelsJackpots({ minor: 25, major: 150, grand: 1500 }, { icon: jackpotIcon, needs: 4, firstId: 10 }),
    jackpotSounds,
    missions: choice,
    mission,
    freeSpins: freeSpins({
      chosenIn: 'missions',
      count: 3,
      modes,
      win,
      lose: win,
      endTexts: (spin) => {
        const { currentProgress, missionIconsCount } = missionIn(spin);
        return { txt_collect: `${currentProgress} / ${missionIconsCount}` };
      },
    }),
    megaWin: megaWin(),
  },
});
