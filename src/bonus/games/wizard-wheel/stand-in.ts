import type { Random } from '../../../runtime/random.ts';
import { playsBonusGame } from '../../games.server.ts';
import entry from './bonus-games.ts';
import type { Modification } from './cards.ts';
import type { Sector } from './model.ts';

const deck: readonly Modification[] = ['DUPLICATE_BEST', 'DUPLICATE_BEST', 'NEW_SLICE', 'NEW_SLICE', 'PLUS_TWO_SPINS', 'REMOVE_BAD'];
const [picks, spins] = [3, 2];
const times = (value: number): Sector => ({ kind: 'MULTIPLIER', value });
const empty: Sector = { kind: 'EMPTY', value: 0 };

interface Homework {
  readonly deck: readonly Modification[];
  readonly opened: number[];
  readonly sectors: Sector[];
  spinsLeft: number;
  total: number;
  stopped: number;
  changed: number;
}

const worthOf = ({ kind, value }: Sector) => (kind === 'MULTIPLIER' ? value : Infinity);
const worst = (sectors: readonly Sector[]) =>
  sectors.reduce((least, sector, i) => (worthOf(sector) < worthOf(sectors[least]!) ? i : least), 0);
const best = (sectors: readonly Sector[]) => Math.max(...sectors.map(({ kind, value }) => (kind === 'MULTIPLIER' ? value : 0)));

/** Puts the card's sector in place, and says which one has changed. */
function change({ sectors }: Homework, card: Modification, random: Random): number {
  const free = sectors.findIndex(({ kind }) => kind === 'EMPTY');
  const place = card === 'REMOVE_BAD' || free < 0 ? worst(sectors) : free;
  sectors[place] = {
    DUPLICATE_BEST: times(best(sectors)),
    NEW_SLICE: times(random.nextInRange(4, 9)),
    PLUS_TWO_SPINS: { kind: 'SPINS', value: 2 } as const,
    REMOVE_BAD: empty,
  }[card];
  return place;
}

export const homework = playsBonusGame<Homework>({
  types: entry.types,
  begin: (random) => ({
    deck: random.shuffle(deck),
    opened: [],
    sectors: [times(10), times(1), times(3), empty, times(2), times(5), empty, times(1), times(4), empty],
    spinsLeft: spins,
    total: 0,
    stopped: -1,
    changed: -1,
  }),
  choices: ({ opened }) => (opened.length < picks ? [...deck.keys()].filter((card) => !opened.includes(card)) : [0]),
  play(game, choice, random) {
    if (game.opened.length < picks) {
      game.opened.push(choice);
      game.changed = change(game, game.deck[choice]!, random);
      return;
    }
    // An empty sector is a gap: the wheel never rests there.
    game.stopped = random.pick([...game.sectors.keys()].filter((i) => game.sectors[i]!.kind !== 'EMPTY'))!;
    const { kind, value } = game.sectors[game.stopped]!;
    game.spinsLeft--;
    if (kind === 'SPINS') game.spinsLeft += value;
    else game.total += value;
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
