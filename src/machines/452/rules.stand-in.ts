import type { tellBoard } from '../../bonus/rounds/pick-board.stand-in.ts';
import { gameRoute } from '../../machine/answer.ts';
import { winJackpot } from '../../machine/kit/jackpots.stand-in.ts';
import { averageOfSum } from '../../machine/stand-in/average-bet.ts';
import { kept } from '../../machine/stand-in/kept.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import { type ServerSpin, totalBetOf } from '../../machine/stand-in/server-spin.ts';
import { range, rangeWithout } from '../../runtime/numbers.ts';
import { Random } from '../../runtime/random.ts';
import { ball } from './bingo.ts';
import { jackpotsByDiamonds, jackpotWorth } from './machine.ts';
import { cellCount, hasBingo, highestNumber, mostItems, side } from './ticket.ts';

type Item = 'PLAIN' | 'CHEST' | 'DIAMOND';
interface Cell {
  readonly num: number;
  readonly type: Item;
  isWon: boolean;
}
/** How often a ball brings one thing more, and a locker a chest. */
const [eventChance, chestChance] = [0.25, 0.2];

const dealTicket = (random: Random, item: Item): Cell[] => {
  const items = random.sample(range(cellCount), mostItems);
  const numbers = random.sample(range(highestNumber), cellCount);
  return numbers.map((num, i) => ({ num: num + 1, type: items.includes(i) ? item : 'PLAIN', isWon: false }));
};
/** Everybody begins with the same ticket. */
const game = kept('bingo', () => ({
  cells: dealTicket(new Random(452), 'CHEST'),
  isGolden: false,
  chests: 0,
  multiplier: 1,
  bets: 0,
  spins: 0,
}));

/** The spins since the last golden ticket: its jackpot is paid for by all of them. */
const sinceGolden = kept('since golden ticket', () => ({ bets: 0, spins: 0 }));

const addChest = (mine: ReturnType<typeof game>): void => void (mine.chests = Math.min(mostItems, mine.chests + 1));

/** What many spins have brought together is paid at their average bet, here as a part of the present one. */
const shareOf = (spin: ServerSpin, { bets, spins }: { readonly bets: number; readonly spins: number }): number =>
  averageOfSum(bets, spins, spin.state.bet) / spin.state.bet;
const share = (spin: ServerSpin): number => shareOf(spin, game(spin));

function nextTicket(spin: ServerSpin): void {
  const mine = game(spin);
  if (mine.isGolden) Object.assign(sinceGolden(spin), { bets: 0, spins: 0 });
  const isGolden = mine.chests === mostItems;
  if (isGolden) mine.chests = 0;
  Object.assign(mine, { cells: dealTicket(spin.random, isGolden ? 'DIAMOND' : 'CHEST'), isGolden, multiplier: 1, bets: 0, spins: 0 });
}

function mark(spin: ServerSpin, count: number): number[] {
  const mine = game(spin);
  const marked = spin.random.sample(
    range(cellCount).filter((cell) => !mine.cells[cell]!.isWon),
    count,
  );
  for (const cell of marked) {
    mine.cells[cell]!.isWon = true;
    if (mine.cells[cell]!.type === 'CHEST') addChest(mine);
  }
  return marked;
}

/** One of three things, besides the ball's own number. */
function randomEvent(spin: ServerSpin): void {
  const mine = game(spin);
  const tell = (value: object) => spin.trigger('BINGO_NUMBER', 'BINGO_RANDOM_EVENT', [value]);
  const kind = spin.random.next(3);
  if (kind === 0) tell({ randomEventType: 'ADDITIONAL_NUMBERS', positions: mark(spin, 2) });
  else if (kind === 1) {
    mine.multiplier++;
    tell({ randomEventType: 'INCREASE_PRIZE', multiplier: mine.multiplier });
  } else {
    addChest(mine);
    tell({ randomEventType: 'ADDITIONAL_PROGRESSIVE_CHEST', progress: 1 });
  }
}

/** The line pays, the vault opens, and five chests are worth a golden ticket. */
function settle(spin: ServerSpin): void {
  const mine = game(spin);
  const diamonds = mine.cells.filter(({ isWon, type }) => isWon && type === 'DIAMOND').length;
  const jackpot = jackpotsByDiamonds[diamonds as keyof typeof jackpotsByDiamonds];
  if (jackpot) winJackpot(spin, jackpot, jackpotWorth[jackpot] * shareOf(spin, sinceGolden(spin)));
  spin.pay(2 * mine.multiplier * share(spin));
  spin.give({ bonus: 'vault' });
}

const vault = gameRoute('vault');
/** By the answer to a pick: how many chests there are with the one that was in its locker. */
const chestsFound = new WeakMap<ServerSpin, number>();
const promised = new WeakSet<ServerSpin>();

export const serverRules: ServerRules = {
  features: {
    bingo: {
      icons: { [ball]: 0.016 },
      always: (spin) => {
        const mine = game(spin);
        if (spin.kind !== 'spin') return;
        // A full ticket has been seen by now.
        if (hasBingo(mine.cells)) nextTicket(spin);
        if (promised.has(spin)) for (const cell of mine.cells.slice(0, side - 1)) cell.isWon = true;
        for (const counted of [mine, sinceGolden(spin)]) {
          counted.bets += spin.state.bet;
          counted.spins++;
        }
        const balls = spin.find(ball).length;
        if (!balls) return;
        if (promised.has(spin)) mine.cells[side - 1]!.isWon = true;
        else mark(spin, balls);
        if (!spin.deal && spin.random.chance(eventChance)) randomEvent(spin);
        if (hasBingo(mine.cells)) settle(spin);
      },
      tell: (spin) => {
        const { cells, isGolden, multiplier, chests } = game(spin);
        spin.own['bingoTicket'] = { cells, isGolden, multiplier };
        spin.own['averageBet'] = Math.round(totalBetOf(spin.state) * share(spin));
        spin.progressive(0, { PROGRESS: chests, PROGRESS_SIZE: mostItems });
      },
      deals: {
        bingo: (spin) => {
          promised.add(spin);
          spin.put(ball, 1);
        },
        bingoEvent: (spin) => {
          spin.put(ball, 1);
          randomEvent(spin);
        },
        goldenTicket: (spin) => {
          const mine = game(spin);
          Object.assign(mine, { cells: dealTicket(spin.random, 'DIAMOND'), isGolden: true });
          for (const cell of mine.cells) if (cell.type === 'DIAMOND') cell.isWon = true;
          promised.add(spin);
          spin.put(ball, 1);
        },
      },
    },
    vault: {
      always: (spin) => {
        const mine = game(spin);
        if (spin.route !== vault || mine.chests === mostItems || !spin.random.chance(chestChance)) return;
        addChest(mine);
        chestsFound.set(spin, mine.chests);
      },
      afterWins: (spin) => {
        if (spin.route === vault) spin.won = Math.round(spin.won * share(spin));
      },
      tell: (spin) => {
        const { userSelection, userChoices, values, multiplayer, amount } = spin.own as Partial<ReturnType<typeof tellBoard>>;
        if (!userChoices || !values) return;
        const isOver = values.length > userChoices.length;
        const atTicketBet = (coins: number) => Math.round(coins * share(spin));
        const coinsAt = (locker: number) => ({
          winType: 'COINS',
          value: atTicketBet(values[isOver ? locker : userChoices.indexOf(locker)]!),
        });
        const chest = chestsFound.get(spin);
        const picked = userSelection!;
        const isPick = spin.route === vault;
        Object.assign(spin.own, {
          values: undefined,
          amount: undefined,
          totalWin: atTicketBet(amount! * multiplayer!),
          additionalValues: { BONUS_PROGRESS: game(spin).chests },
          bonusItemInfo: {
            restoringItems: isPick ? [] : userChoices.map((locker) => ({ prizeWins: [coinsAt(locker)] })),
            pickedItems: isPick ? [{ prizeWins: [coinsAt(picked), ...(chest ? [{ winType: 'PROGRESSIVE_ID', value: chest }] : [])] }] : [],
            dimmedItems: isOver ? rangeWithout(values.length, userChoices).map((locker) => ({ prizeWins: [coinsAt(locker)] })) : [],
          },
        });
      },
    },
  },
};
