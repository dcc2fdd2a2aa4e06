import { playsBonusGame } from '../../games.server.ts';
import entry from './bonus-games.ts';
import type { Modification } from './cards.ts';
import type { Sector } from './model.ts';
import { freshSectors, modify, turnWheel } from './sectors.server.ts';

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
  choices: ({ opened }) => (opened.length < picks ? [...deck.keys()].filter((card) => !opened.includes(card)) : [0]),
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
    const isPicking = game.opened.length < picks;
    const cardAt = (id: number) => ({ id, cardValue: game.deck[id] });
    const wasCard = choice !== undefined && game.stopped < 0;
    const rest = isPicking ? [] : [...deck.keys()].filter((id) => !game.opened.includes(id));
    return {
      info: {
        seed: bet,
        picksLeft: isPicking ? picks - game.opened.length : game.spinsLeft,
        gameRound: isPicking ? 0 : 1,
        simpleValues: { winMultiplier: game.total },
        sectors: game.sectors,
        deck: deck.map((cardValue, id) => ({ id, cardValue })),
        cards: [...game.opened, ...rest].map(cardAt),
        changes: wasCard ? [{ modification: game.deck[choice], animationIndex: game.changed }] : [],
        stopped: game.stopped,
      },
    };
  },
});
