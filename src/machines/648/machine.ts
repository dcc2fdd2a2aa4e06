import { cells } from '../../machine/answer.ts';
import { freeSpinIcons } from '../../machine/kit/free-spin-icons.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { musicUnderWins } from '../../machine/kit/sounds.ts';
import { machine } from '../../machine/machine.ts';
import { cardBack, cards, lastOpenIcon, moon, stuckWild, wild } from './icons.ts';
import { atStart, secrets, startScene, winTapes } from './secrets.ts';

const each = Object.fromEntries(cards.map((card) => [card, 1]));
const high = Array.from({ length: stuckWild - lastOpenIcon }, (_, i) => lastOpenIcon + 1 + i);

/** A fortune-teller's cards: three of them start free spins, and each sun among them becomes a wild that stays. */
export const m648 = machine(648, {
  icons: { wild, scatter: moon, paying: [3, 4, 5, 6, 7, 8, 9, 10, 11, 12] },
  wildIcons: [stuckWild],
  scatterIcons: cards,
  pictures: { [cardBack]: 'card-back', 14: 'card-moon', 15: 'card-sun', 17: 'card-moon', 18: 'card-sun', [stuckWild]: 'wild' },
  stops: [winTapes],
  opening: [atStart],
  strips: [(strips) => strips.map((icons) => icons.map((icon) => (icon > lastOpenIcon ? cardBack : icon)))],
  drawOrder: [{ icons: [stuckWild] }, { icons: [0, 1, 2, 3, 14, 15] }, { icons: 'others', by: 'id' }],
  holdsWin: (spin) => cells(spin, ...high).length > 0,
  features: {
    freeSpins: freeSpins({ count: 0, counter: 'left', start: startScene, retrigger: false }),
    stuckWilds: {},
    cards: freeSpinIcons(each, { needs: 3 }),
    secrets,
    musicUnderWins,
    megaWin: megaWin(),
  },
});
