import { freeSpins } from '../../machine/kit/free-spins.ts';
import { machineGame } from '../../machine/kit/machine-game.ts';
import { captions } from '../../machine/kit/marks.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { winSoundEnds } from '../../machine/kit/sounds.ts';
import { drawn } from '../../machine/kit/strips.ts';
import { machine } from '../../machine/machine.ts';
import { fastCash, sheep } from './fast-cash.ts';

const [wild, scatter] = [0, 1];
export const plain = [4, 5, 6, 7, 8, 9, 10, 11, 12, 13];

/** Sheep in warm jumpers carry coins. Three scatters open the gate for all of them, and start free spins. */
export const m366 = machine(366, {
  icons: { wild, scatter, paying: plain },
  pictures: Object.fromEntries(sheep.map((icon, offset) => [icon, `sheep-${offset}`])),
  strips: [drawn({ weights: Object.fromEntries(plain.map((icon) => [icon, 1])) })],
  drawOrder: [{ icons: [scatter], by: 'X' }, { icons: sheep }],
  oversize: Object.fromEntries(sheep.map((icon) => [icon, 1.12])),
  marks: { coins: captions({ icons: sheep, at: 'bottom' }) },
  features: {
    fastCash,
    winSoundEnds,
    freeSpins: freeSpins({ pays: [0.3, 1, 6] }),
    piggies: machineGame({ name: 'piggies', type: 'PiggyLetters' }),
    megaWin: megaWin(),
  },
});
