/*
 * Deals, plays and prices the pick rounds: a haunted house, a meadow, two games of rooms and a
 * breakfast. In each, begin makes a game object, play only records the choice in it, and picks
 * left, state and winnings are worked out from that record whenever they are needed. prize stays
 * undefined while the round goes on and then returns an object, even for a win of nothing. restore
 * and click tell the same game to the player. Wins are counted in bets, and become amounts only
 * when restore or click multiply them.
 */
import { range } from '../../../runtime/numbers.ts';
import { typesIn } from '../../games.stand-in.ts';
import { playsRound } from '../round.stand-in.ts';
import { type Board, closed, coinsIn, dealt, opened, told } from './boards.stand-in.ts';
import entries from './bonus-games.ts';
import { covers, itemStates } from './breakfast.ts';
import { rooms } from './rooms.ts';

const typesWith = typesIn(entries);

// --- a haunted house: until the third ghost ---------------------------------------------------------------------

const [ghost, forgiven] = [0, 3];
/**
 * Ten prizes and five ghosts. As five is more than the three that end the round, it always ends:
 * at the latest with the 13th pick, after ten prizes.
 */
const behindWindows = [1, 1, 1, 2, 2, 2, 3, 4, 5, 8, ghost, ghost, ghost, ghost, ghost];
const ghosts = (house: Board) => opened(house).filter((value) => value === ghost).length;

export const haunted = playsRound<Board>({
  types: typesWith('HauntedWindows'),
  begin(random) {
    return dealt(random, behindWindows);
  },
  choices: closed,
  play(house, choice) {
    house.picked.push(choice);
  },
  // It is the object that ends the round, not its amount: three ghosts in a row still give a
  // prize, though no window has paid.
  prize: (house) => (ghosts(house) === forgiven ? { bets: coinsIn(opened(house)) } : undefined),
  restore: (house, bet) => ({
    userChoices: house.picked,
    icons: house.picked,
    values: opened(house).map((value) => value * bet),
    amount: coinsIn(opened(house)) * bet,
    additionalValues: { FAILS: ghosts(house) },
  }),
  click: (house, bet) => ({
    userSelection: house.picked.at(-1),
    levelAmount: opened(house).at(-1)! * bet,
    amount: coinsIn(opened(house)) * bet,
    ...(ghosts(house) === forgiven && { icons: house.values.map((value) => value * bet) }),
  }),
});

// --- a meadow: points, further picks, and what multiplies them ----------------------------------------------------

const [onePick, oneMore] = [-1, -2];
const points = [1, 1, 1, 1, 1, 1, 2, 2, 2, 2, 2, 3, 3, 3, 4, 5, 8];
/**
 * The markers are negative so that they can't be mistaken for points. There are 17 + 5 + 2 = 24
 * flowers.
 */
const inFlowers = [...points, ...Array<number>(5).fill(onePick), ...Array<number>(2).fill(oneMore)];
const picksInMeadow = 6;
const countOf = (meadow: Board, value: number) => opened(meadow).filter((each) => each === value).length;
/**
 * A flower with onePick gives back the pick it cost: four picks with one of them leave 6 - 4 + 1 =
 * 3. At most 11 picks are possible, so the 24 flowers can't run out.
 */
const picksLeft = (meadow: Board) => picksInMeadow - meadow.picked.length + countOf(meadow, onePick);
const multiplierOf = (meadow: Board) => 1 + countOf(meadow, oneMore);
/**
 * The multiplier counts for the whole sum, also for points found before it: one oneMore doubles
 * them, both make it three times.
 */
const meadowWin = (meadow: Board) => coinsIn(opened(meadow)) * multiplierOf(meadow);

/**
 * Here amount is the sum before the multiplier and totalWin the one after it. Before the first
 * pick, userSelection is -1.
 */
const tellMeadow = (meadow: Board, bet: number) => ({
  userSelection: meadow.picked.at(-1) ?? -1,
  userChoices: meadow.picked,
  bonusMaxLevel: picksLeft(meadow),
  multiplayer: multiplierOf(meadow),
  amount: coinsIn(opened(meadow)) * bet,
  totalWin: meadowWin(meadow) * bet,
});
export const meadow = playsRound<Board>({
  types: typesWith('LadybirdMeadow'),
  begin: (random) => dealt(random, inFlowers),
  choices: closed,
  play: ({ picked }, choice) => void picked.push(choice),
  prize: (game) => (picksLeft(game) === 0 ? { bets: meadowWin(game) } : undefined),
  restore: (game, bet) => ({
    ...tellMeadow(game, bet),
    icons: opened(game).map((value) => told(value, bet)),
    additionalValues: { RESTORE_CHOISES: game.picked },
  }),
  click: (game, bet) => ({
    ...tellMeadow(game, bet),
    levelAmount: told(opened(game).at(-1)!, bet),
    ...(picksLeft(game) === 0 && { zIcons: game.values.map((value) => ({ value: told(value, bet) })) }),
  }),
});

// --- rooms: each forgives another number of alarms, or lets the player pick as often --------------------------------

const nothing = 0;
interface RoomRules {
  readonly types: readonly string[];
  readonly inRoom: readonly number[];
  /** What the rooms offer, and whether all picks use that up, or only the empty ones. */
  readonly offers: readonly number[];
  readonly usesUp: 'picks' | 'fails';
}
interface House extends Board {
  readonly offers: readonly number[];
  /**
   * Is -1 until a room is chosen, then an index into offers.
   */
  room: number;
}
const roomRules = ({ types, inRoom, offers, usesUp }: RoomRules) => {
  // The room is checked first, as offers has nothing at -1. With offers [2, 3, 1] and room 1, a
  // bank ends at the third empty locker, and a hotel with the same offers would end at the third
  // pick of any kind.
  const isOver = (house: House) => {
    const used = usesUp === 'picks' ? house.picked.length : opened(house).filter((value) => value === nothing).length;
    return house.room >= 0 && (used === house.offers[house.room] || closed(house).length === 0);
  };
  // What the rooms offer is told only once one is chosen, and the whole board only at the end.
  // Where picks are used up, icons and values are left out until something is picked.
  const tell = (house: House, bet: number) => ({
    ...((usesUp === 'fails' || house.picked.length > 0) && {
      icons: house.picked,
      values: opened(house).map((value) => value * bet),
    }),
    amount: coinsIn(opened(house)) * bet,
    additionalValues: { FAILS: house.room < 0 ? [] : house.offers, NUMBER_OF_ROOM: house.room },
    ...(isOver(house) && { zIcons: house.values.map((value) => ({ value: value * bet })) }),
  });
  return playsRound<House>({
    types,
    begin: (random) => ({ ...dealt(random, inRoom), offers: random.shuffle(offers), room: -1 }),
    // One row of numbers serves both stages: those below rooms choose a room, and afterwards item
    // 0 is told as rooms, item 1 as rooms + 1. play takes the offset off again, so both must
    // change together.
    choices: (house) => (house.room < 0 ? range(rooms) : closed(house).map((item) => rooms + item)),
    play(house, choice) {
      if (house.room < 0) house.room = choice;
      else house.picked.push(choice - rooms);
    },
    prize: (house) => (isOver(house) ? { bets: coinsIn(opened(house)) } : undefined),
    // The empty lists come first so that those of tell replace them. They remain where a room is
    // chosen and tell leaves its lists out, before the first pick in a hotel.
    restore: (house, bet) => ({ ...(house.room >= 0 && { icons: [], values: [] }), ...tell(house, bet) }), // the room is chosen
    click: tell,
  });
};
export const bank = roomRules({
  types: typesWith('SafeRooms'),
  inRoom: [1, 1, 1, 2, 2, 3, 4, 6, 0, 0, 0, 0],
  offers: [1, 2, 3],
  usesUp: 'fails',
});
export const hotel = roomRules({
  types: typesWith('HotelRooms'),
  inRoom: [1, 1, 2, 2, 3, 3, 5, 8, 12, 0, 0, 0],
  offers: [2, 3, 5],
  usesUp: 'picks',
});

// --- breakfast: one cover of each course --------------------------------------------------------------------------

/** In bets, for all courses up to this one; and how many of its plates have pancakes. Nobody leaves the table hungry. */
const menu = [[1, 3], [2, 2], [5, 2], [13, 1], [50, 1]] as const; // prettier-ignore
interface Meal {
  /** By item, whether there are pancakes. */
  readonly full: readonly boolean[];
  readonly chosen: number[];
}
const isEaten = ({ full, chosen }: Meal) => chosen.length > 0 && (!full[chosen.at(-1)!] || chosen.length === menu.length);
/**
 * The count of pancakes found picks one line of the menu, and lines aren't added up: three found
 * pay 5 bets, also if the fourth plate is empty. With none found the index is -1, which gives 0.
 */
const mealWin = ({ full, chosen }: Meal) => menu[chosen.filter((item) => full[item]).length - 1]?.[0] ?? 0;
/**
 * The order of the checks matters: chosen plates show their result at once, then those of the
 * present and later courses stay closed while the meal goes on, and only what is left is dimmed.
 */
const stateOf = ({ full, chosen }: Meal, item: number, isOver: boolean): (typeof itemStates)[number] => {
  if (chosen.includes(item)) return full[item] ? 'win' : 'lose';
  if (!isOver && item >= chosen.length * covers) return 'closed';
  return full[item] ? 'dim_win' : 'dim_lose';
};
const tellMeal = (meal: Meal, bet: number) => ({
  userSelection: meal.chosen.at(-1) ?? -1,
  amount: mealWin(meal) * bet,
  values: menu.map(([bets]) => bets * bet),
  additionalValues: {
    STATE_ITEMS: meal.full.map((_, item) => itemStates.indexOf(stateOf(meal, item, isEaten(meal)))),
    IS_USER_CHOISE_IN_NEW_LEVEL: [Number(!isEaten(meal)), meal.chosen.at(-1) ?? -1],
  },
});
export const kitchen = playsRound<Meal>({
  types: typesWith('BreakfastCourses'),
  // Shuffled within each course, so that its number of pancakes holds. Laid end to end, a plate is
  // item course * covers + cover, which choices and stateOf rely on.
  begin: (random) => ({ full: menu.flatMap(([, full]) => random.shuffle(range(covers).map((cover) => cover < full))), chosen: [] }),
  choices: ({ chosen }) => range(covers).map((cover) => chosen.length * covers + cover),
  play: ({ chosen }, choice) => void chosen.push(choice),
  prize: (meal) => (isEaten(meal) ? { bets: mealWin(meal) } : undefined),
  restore: tellMeal,
  click: tellMeal,
});
