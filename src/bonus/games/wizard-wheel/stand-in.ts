import { rangeWithout } from '../../../runtime/numbers.ts';
import { playsBonusGame } from '../../games.stand-in.ts';
import entry from './bonus-games.ts';
import type { Modification } from './cards.ts';
import type { Sector } from './model.ts';
import { freshSectors, modify, tellCardWheel, turnWheel } from './sectors.stand-in.ts';

const deck: readonly Modification[] = ['DUPLICATE_BEST', 'DUPLICATE_BEST', 'NEW_SLICE', 'NEW_SLICE', 'PLUS_TWO_SPINS', 'REMOVE_BAD'];
const [picks, spins] = [3, 2];

interface Homework {
  readonly deck: readonly Modification[];
  readonly opened: number[];
  readonly sectors: Sector[];
  spinsLeft: number;
  total: number;
  stopped: number;
  changed: number;
}

export const homework = playsBonusGame<Homework>({
  types: entry.types,
  begin: (random) => ({
    deck: random.shuffle(deck),
    opened: [],
    sectors: freshSectors(),
    spinsLeft: spins,
    total: 0,
    stopped: -1,
    changed: -1,
  }),
  choices: ({ opened }) => (opened.length < picks ? rangeWithout(deck.length, opened) : [0]),
  play(game, choice, random) {
    if (game.opened.length < picks) {
      game.opened.push(choice);
      game.changed = modify(game.sectors, game.deck[choice]!, random.nextInRange(4, 9));
      return;
    }
    game.stopped = turnWheel(game, random);
  },
  prize: ({ spinsLeft, total }) => (spinsLeft === 0 ? { bets: total } : undefined),
  tell(game, bet, choice) {
    const { stopped, changed, opened, spinsLeft } = game;
    const wasSpin = stopped >= 0;
    const told = tellCardWheel({ ...game, cards: game.deck, picks, wasSpin, last: wasSpin ? stopped : changed }, bet, choice);
    return {
      ...told,
      // All kinds lie on the table before they change places: in an order that tells nothing.
      ...(opened.length === 0 && { items: deck.map((feature, itemId) => ({ itemId, info: { feature } })) }),
      info: { ...told.info, spinsLeft },
    };
  },
});
