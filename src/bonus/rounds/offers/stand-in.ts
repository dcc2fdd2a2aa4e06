import { playsBonusGame, typesIn } from '../../games.stand-in.ts';
import { playsRound } from '../round.stand-in.ts';
import entries from './bonus-games.ts';
import {
  choicesAt,
  choose,
  dealTable,
  isLastOffer,
  isOffered,
  offerOf,
  openedIn,
  otherOf,
  picksLeft,
  roundOf,
  type Table,
  wonAt,
  worth,
} from './deal.stand-in.ts';

const typesWith = typesIn(entries);

// --- a sure win, or one between two amounts -----------------------------------------------------------------------

interface Offer {
  readonly sure: number;
  readonly min: number;
  readonly max: number;
  /** What the other choice holds. */
  readonly hidden: number;
  readonly level: number;
  chosen: number;
}
const offerWin = ({ chosen, sure, hidden }: Offer) => (chosen < 0 ? 0 : chosen === 0 ? sure : hidden);
const offers = {
  choices: () => [0, 1],
  play: (game: Offer, choice: number) => void (game.chosen = choice),
  prize: (game: Offer) => (game.chosen < 0 ? undefined : { bets: offerWin(game) }),
};
/** Before the choice a selection is told, too, but it means nothing. */
const tellOffer = (game: Offer, bet: number) => ({
  userSelection: Math.max(0, game.chosen),
  totalWin: offerWin(game) * bet,
  additionalValues: { INSTANT_WIN: game.sure * bet, WIN_RANGE: { min: game.min * bet, max: game.max * bet } },
});
export const genie = playsRound<Offer>({
  ...offers,
  types: typesWith('GenieOffer'),
  begin: (random) => ({
    sure: random.nextInRange(8, 16),
    min: 3,
    max: 30,
    hidden: random.weighted([
      [3, 3],
      [5, 4],
      [8, 4],
      [12, 3],
      [20, 2],
      [30, 1],
    ]),
    level: 0,
    chosen: -1,
  }),
  restore: tellOffer,
  click: tellOffer,
});

const tellDive = (game: Offer, bet: number) => ({
  userSelection: Math.max(0, game.chosen),
  totalWin: offerWin(game) * bet,
  bonusLevel: game.level,
  additionalValues: { InstantWin: game.sure * bet, WinRange: { min: game.min * bet, max: game.max * bet } },
});
export const dive = playsRound<Offer>({
  ...offers,
  types: typesWith('DeepDive'),
  begin(random) {
    const level = random.weighted([[0, 5], [1, 4], [2, 2], [3, 1]]); // prettier-ignore
    const max = [16, 24, 40, 80][level]!;
    return {
      sure: 8 + level * 2,
      min: 2,
      max,
      hidden: random.chance(0.12) ? max : random.nextInRange(2, Math.round(max / 2.2)),
      level,
      chosen: -1,
    };
  },
  restore: tellDive,
  click: tellDive,
});

// --- sixteen piggy banks, with an offer after each round -----------------------------------------------------------

const tellPen = (table: Table, bet: number) => ({
  userSelection: table.picked.at(-1) ?? -1,
  userChoices: table.picked,
  bonusMaxLevel: picksLeft(table),
  bonusLevel: roundOf(table),
  totalWin: Math.round((wonAt(table) * bet) / 2),
});
const offerTold = (table: Table, bet: number) => ({
  isFirstClick: table.picked.length === 0,
  isOffer: isOffered(table),
  isLastOffer: isLastOffer(table),
  offer: isOffered(table) ? Math.round((offerOf(table) * bet) / 2) : 0,
  restoredFirstItem: table.picked[0] ?? -1,
  wonMultiplier: -1,
  otherMultiplier: -1,
});
const smashedIn = (table: Table, things: readonly number[]) => things.map((item) => ({ item, multiplier: table.hidden[item] }));

export const pen = playsRound<Table>({
  types: typesWith('PiggyLetters'),
  begin: dealTable,
  choices: choicesAt,
  play: choose,
  prize: (table) => (table.ending ? { bets: wonAt(table) / 2 } : undefined),
  restore(table, bet) {
    const now = isOffered(table) || table.ending ? [] : openedIn(table);
    const gone = table.picked.slice(1).filter((item) => !now.includes(item));
    return {
      ...tellPen(table, bet),
      additionalValues: {
        ...offerTold(table, bet),
        restoredDimmedItems: gone,
        restoredDimmedMultiplers: gone.map((item) => table.hidden[item]),
        restoredSelectedItems: now,
      },
    };
  },
  click(table, bet) {
    const { ending, picked, hidden } = table;
    const [own, other] = [hidden[picked[0]!]!, hidden[otherOf(table)] ?? -1];
    return {
      ...tellPen(table, bet),
      additionalValues: {
        ...offerTold(table, bet),
        isLastPickInRound: isOffered(table),
        isOfferDeclined: !ending && table.declined > 0 && openedIn(table).length === 0,
        smashed: isOffered(table) ? smashedIn(table, openedIn(table)) : [],
        restoredSelectedItems: openedIn(table),
        ...((ending === 'keep' || ending === 'trade') && {
          wonMultiplier: ending === 'keep' ? own : other,
          otherMultiplier: ending === 'keep' ? other : own,
        }),
      },
    };
  },
});

// --- coconuts: the same, but each pick is smashed at once -----------------------------------------------------------

/** Of the greatest ones another multiplier is shown first. */
const greatest = 12;

export const beach = playsBonusGame<Table>({
  types: typesWith('CoconutSmash'),
  begin: dealTable,
  choices: choicesAt,
  play: choose,
  prize: (table) => (table.ending ? { bets: wonAt(table) / 2 } : undefined),
  tell(table, bet, choice) {
    const { picked, hidden, ending } = table;
    const coins = bet / 2;
    const last = picked.at(-1);
    const isPick = choice !== undefined && choice === last && picked.length > 1;
    const [own, other] = [picked[0] ?? -1, otherOf(table)];
    return {
      info: {
        startPrize: coins,
        roundIndex: roundOf(table) && roundOf(table) + 1,
        picksLeft: picksLeft(table),
        isFirstClick: picked.length === 0,
        ownItem: own,
        goneItems: picked.slice(1),
        goneMultipliers: picked.slice(1).map((item) => hidden[item]),
        isLastRound: isLastOffer(table),
        ...((ending === 'offer' || (isOffered(table) && !isLastOffer(table))) && {
          offer: { totalWin: Math.round(offerOf(table) * coins) },
        }),
        ...(isPick && {
          pick: {
            itemId: last,
            reward: worth(table, last),
            feature: hidden[last],
            previousFeature: hidden[last]! >= greatest ? hidden[last]! - 7 : -1,
          },
        }),
        ...((ending === 'keep' || ending === 'trade') && {
          lastRound: {
            keepItemId: ending === 'keep' ? own : -1,
            keepRewardId: hidden[own],
            tradeRewardId: hidden[other],
            dimmedRewardId: hidden[ending === 'keep' ? other : own],
          },
          lastRoundData: { coins, totalWin: Math.round(wonAt(table) * coins) },
          selectedItem: { reward: wonAt(table) },
        }),
      },
    };
  },
});
