import { flyCopies } from '../../machine/kit/flying-icons.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { meter } from '../../machine/kit/meter.ts';
import { closedIcons } from '../../machine/kit/mystery-icons.ts';
import { numbersDrawing } from '../../machine/kit/numbers-drawing.ts';
import { stickyWilds } from '../../machine/kit/sticky-wilds.ts';
import { machine } from '../../machine/machine.ts';

const wild = 0;
const [card, box] = [12, 13];
export const bead = 16;

/** An abacus counts beads, and dice say how many free spins there are. */
export const m437 = machine(437, {
  icons: { wild, paying: [2, 3, 4, 5, 6, 7, 8, 9, 10, 11] },
  pictures: { [card]: 'card', [box]: 'box', [bead]: 'bead' },
  features: {
    lottery: closedIcons({ [card]: [2, 3, 4, 5, 6, 7, 8, 9, 10, 11], [box]: [2, 3, 4] }),
    abacus: meter({
      name: 'abacus',
      perBet: true,
      icons: [bead],
      during: ['spin', 'freeSpin'],
      prizes: { 10: { bets: 2 }, 20: { bets: 4 }, 30: { bets: 10 } },
      reach: flyCopies,
      needsTelling: true,
    }),
    freeSpins: freeSpins({ count: 0 }),
    dice: numbersDrawing({ scene: 'slot/popups/number_diceDrawing/scene.object' }),
    stickyWilds: stickyWilds({ beneath: { [wild]: [8, 9, 10, 11] } }),
    megaWin: megaWin(),
  },
});
