import { freeSpins } from '../../machine/kit/free-spins.ts';
import { twinkle } from '../../machine/kit/icons.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';
import { crazeTexts, fanChoice, spinsByMode } from './fan-choice.ts';
import { chime, flips } from './flips.ts';

/** Wind turns symbols over, and on their backs are better ones. */
export const m430 = machine(430, {
  fields: [{ reels: 5, rows: 3, lines: 25, firstLine: 1 }],
  features: {
    flips,
    chimes: twinkle({ icons: [chime] }),
    fanChoice,
    gameCraze: {},
    freeSpins: freeSpins({
      chosenIn: 'fanChoice',
      count: 3,
      modes: spinsByMode.map((_, mode) => mode),
      startTexts: crazeTexts,
      retriggerTexts: crazeTexts,
    }),
    megaWin: megaWin(),
  },
});

export const m473 = machine(473, m430);
