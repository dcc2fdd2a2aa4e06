/** What the mini games of legacy machines make of an answer: `click` after a pick, `restore` when the player comes back. */

import { sum } from '../../runtime/numbers.ts';
import { additionalValue, additionalValues, type RoundAnswer } from './api.ts';

const int = Math.trunc;
const size = (value: number) => int(Math.abs(value));
const wholes = (values: readonly number[] | undefined) => (values ?? []).map(int);

/** The keys of additional values, spelt as the servers do. */
export const MiniGameKeys = {
  ROOM_NUMBER_KEY: 'NUMBER_OF_ROOM',
  RESTORE_CHOICES_KEY: 'RESTORE_CHOISES',
  IS_USER_CHOISE_IN_NEW_LEVEL: 'IS_USER_CHOISE_IN_NEW_LEVEL',
  STATE_ITEMS_KEY: 'STATE_ITEMS',
} as const;

/** Of the room in which the player picks. Each room forgives so many fails. */
function roomIn(answer: RoundAnswer) {
  const fails = wholes(additionalValues(answer, 'FAILS'));
  const room = int(Number(additionalValue(answer, MiniGameKeys.ROOM_NUMBER_KEY) ?? 0));
  return { fails, room, failsInRoom: fails[room] ?? 0 };
}

const lanternType = (value: number): 'FREE_SPINS' | 'PICKS' => (value > 0 ? 'FREE_SPINS' : 'PICKS');

/** Lanterns hold free spins or further picks. */
export const miniGame265 = {
  click({ userSelection: lantern, levelAmount, icons = [] }: RoundAnswer) {
    const picked = { lantern, type: lanternType(levelAmount), amount: size(levelAmount) };
    const last = icons.length > 1; // until then the server tells only the lantern that was picked
    return { ...picked, last, icons: last ? icons : [], types: last ? icons.map(lanternType) : [] };
  },
  restore(answer: RoundAnswer) {
    const { values = [], icons = [], bonusMaxLevel, bonusWinSum } = answer;
    const isFresh = String(additionalValue(answer, 'IS_BONUS_GAME_RESTORED')).toLowerCase() === 'false';
    if (isFresh) return { picks: int(values[0] ?? 0), freeSpins: 0, lanterns: [], icons: [], types: [] };
    const opened = icons.map((_, i) => values[i] ?? 0);
    return {
      picks: bonusMaxLevel - icons.length,
      freeSpins: int(bonusWinSum),
      lanterns: icons.map(int),
      icons: opened.map(size),
      types: opened.map(lanternType),
    };
  },
};

/** The player chooses a room, then picks in it. */
export function miniGame275(answer: RoundAnswer) {
  const { icons, values = [], amount } = answer;
  const { fails, room, failsInRoom: picks } = roomIn(answer);
  return icons
    ? { roundType: 'PICKER' as const, picks: picks - icons.length, icons: values, userSelections: icons, totalWin: amount }
    : { roundType: 'SELECTOR' as const, picks, icons: fails, lastSelection: room, totalWin: 0 };
}

const flowers = 24;
const flowerTypes = new Map([
  [-2, 'WIN_MULTIPLIER'],
  [-1, 'WIN_PICKS'],
] as const);
const flowerStates = new Map([
  [-2, 'rmultiplier'],
  [-1, 'rpicks'],
]);
const flowerState = (value: number) => (value > 0 ? 'rpoints' : value === -2 ? 'rmultiplier' : 'rpicks');

/** Flowers hide points, further picks or a multiplier. */
export const miniGame295 = {
  click({ levelAmount, amount, zIcons }: RoundAnswer) {
    const kind = int(levelAmount);
    const picked = { levelAmount: kind, totalWin: int(amount), flowerType: flowerTypes.get(kind as -1) ?? ('WIN_POINTS' as const) };
    if (!zIcons) return { ...picked, icons: [], dimmedStates: [] };
    const board = zIcons.map(({ value }) => value);
    return {
      ...picked,
      icons: Array.from({ length: Math.max(flowers, board.length) }, (_, i) => board[i] ?? 0),
      dimmedStates: board.map((value) => `dim_${flowerStates.get(int(value)) ?? 'rpoints'}`),
    };
  },
  restore(answer: RoundAnswer) {
    const { icons, bonusMaxLevel: picks, multiplayer: multiplier, amount } = answer;
    return {
      picks,
      multiplier,
      points: int(amount),
      icons: icons ?? [],
      selectedIndexes: wholes(additionalValues(answer, MiniGameKeys.RESTORE_CHOICES_KEY)),
      selectedStates: (icons ?? []).map(flowerState),
    };
  },
};

const picksIn321 = 5;

/** Boxes hide points, or characters that bring further picks. */
export const miniGame321 = {
  click({ userSelection: selectedIndex, levelAmount, amount: totalWin, icons = [], values = [] }: RoundAnswer) {
    const finished = icons.length > 1;
    const isBigWin = finished && levelAmount < 0;
    const hasCharacter = (!finished || isBigWin) && values.length === 1;
    return {
      selectedIndex,
      levelAmount,
      totalWin,
      finished,
      isBigWin,
      boxType: hasCharacter ? ('WIN_PICKS' as const) : ('WIN_POINTS' as const),
      characterIndex: hasCharacter ? int(values[0]!) : -1,
      icons: finished ? icons : [],
      characterIndexes: finished ? values : [],
    };
  },
  /** Each pick costs one, and a value below 0 brings as many. */
  restore({ bonusWinSum, userChoices = [], icons = [], values = [] }: RoundAnswer) {
    const brought = sum(icons.filter((value) => value < 0));
    return {
      totalWin: int(bonusWinSum),
      selectedIndexes: userChoices,
      selectedValues: icons,
      characterIndexes: values,
      picks: picksIn321 - icons.length + size(brought),
    };
  },
};

/** In the list that tells whether the choice has opened a new level, the choice itself stands here. */
const selectionAt = 1;

export function miniGame355(answer: RoundAnswer): { readonly selectedIndex: number; readonly icons: readonly number[] } {
  const choice = additionalValues(answer, MiniGameKeys.IS_USER_CHOISE_IN_NEW_LEVEL);
  const icons = additionalValues(answer, MiniGameKeys.STATE_ITEMS_KEY);
  return choice && icons ? { selectedIndex: choice[selectionAt] ?? -1, icons } : { selectedIndex: -1, icons: [] };
}

/** A room, and the picks in it with their running total. */
export function restore40(answer: RoundAnswer) {
  const { values = [], icons = [] } = answer;
  const { fails, room, failsInRoom: failsCount } = roomIn(answer);
  let totalWin = 0;
  const picks = values.length === icons.length ? values : [];
  return {
    bonusRoom: room,
    chooseRoundHistory: { icons: fails, failsCount, selection: room },
    pickHistory: picks.map((levelAmount, i) => ({
      selection: int(icons[i]!),
      levelAmount,
      isWin: levelAmount > 0,
      totalWin: (totalWin += levelAmount),
    })),
    failsCount,
  };
}

/** The rounds of machine 573, by `bonusLevel`. */
export const rounds573 = { BATTLE: 1 } as const;
const livesIn573 = 3;

/** Hero and giant fight until one of them has no life left. */
export const miniGame573 = {
  restore(answer: RoundAnswer) {
    const { amount, bonusLevel: currentRoundIndex } = answer;
    const round = { totalWin: int(amount), currentRoundIndex };
    if (currentRoundIndex !== rounds573.BATTLE) return round;
    const lives = (key: string) => int(Number(additionalValue(answer, key) ?? livesIn573));
    const values = (key: string) => additionalValues(answer, key) ?? [];
    return {
      ...round,
      jackLifes: lives('FAILS'),
      giantLifes: lives('KEYS_COUNTER'),
      selectedIndexes: values('RESTORE_CHOISES'),
      selectedValues: values('RESTORE_ICONS'),
      icons: values('RESTORE_KEYPOSITION'),
    };
  },
  click({ amount, userSelection: selectedIndex, levelAmount, icons = [], values = [], additionalIcons = [] }: RoundAnswer) {
    const [giantLifes, jackLifes] = additionalIcons.length > 1 ? wholes(additionalIcons) : [];
    const isRevealed = values.length > 1;
    const state = isRevealed && jackLifes === 0 ? 'JACK_LOSE' : isRevealed && giantLifes === 0 ? 'JACK_WIN' : 'CONTINUE';
    return {
      totalWin: int(amount),
      selectedIndex,
      levelAmount: int(levelAmount),
      state,
      icons,
      values,
      winType: values.length === 1 ? values[0] : values[selectedIndex],
      giantLifes,
      jackLifes,
    } as const;
  },
};

/** A lobby of small games. The choices come in pairs of game and result; one without a result is being played. */
export function miniGame645({ userSelection, userChoices = [], icons = [], amount, levelAmount }: RoundAnswer) {
  const isPlaying = userChoices.length % 2 === 1;
  return {
    lastSelection: isPlaying ? userChoices.at(-1)! : userSelection,
    icons,
    totalWin: int(amount),
    levelAmount: int(levelAmount),
    roundType: isPlaying ? ('GAME' as const) : ('LOBBY' as const),
    solvedGames: userChoices.filter((_, i) => i % 2 === 0 && i + 1 < userChoices.length),
  };
}
