import { sum } from '../../runtime/numbers.ts';
import { type Field, flag, int, list, must, num, type Of, reader, text } from '../../runtime/record.ts';
import type { BonusType } from '../../runtime/server/kinds.ts';

const TimeBonusSettings = {
  intervalInSeconds: num,
  isRecentPayer: flag,
  isTurboMode: flag,
  turboModeMultiplier: num,
  bonusWinValue: num,
  clubMultiplier: num,
  prasMultiplier: num,
};

/** `ballId` is its place on the screen, from 1. */
export const LottoBall = { ballId: int, multiplier: num, colorId: int };
const sumOfBest = (balls: readonly Of<typeof LottoBall>[], count: number) =>
  sum(
    balls
      .map(({ multiplier }) => multiplier)
      .sort((a, b) => b - a)
      .slice(0, count),
  );

/** What raises each ball: 0.25 means 25 % more. */
export const LottoBoosts = {
  pxsMultiplier: num,
  glimClubMultiplier: num,
  prasMultiplier: num,
  /** The tier in the loyalty programme that `pxsMultiplier` belongs to. */
  loyaltyStatus: text,
  isStatusBoostActive: flag,
};
const Lotto = { ...LottoBoosts, ballModels: list(LottoBall), promotions: list({ id: must(text), multiplier: num }) };
const readLotto = reader({ ...Lotto, winBallsCount: int });
const readLottoDeluxe = reader({ ...Lotto, strongBalls: list(LottoBall), numberOfWinBallsRegular: int, numberOfWinBallsStrong: int });

function lottoSettings(raw: unknown) {
  const lotto = readLotto(raw);
  return { ...lotto, maxWinMultiplierSum: sumOfBest(lotto.ballModels, lotto.winBallsCount) };
}

function lottoDeluxeSettings(raw: unknown) {
  const lotto = readLottoDeluxe(raw);
  return {
    ...lotto,
    winBallsCount: lotto.numberOfWinBallsRegular,
    winStrongBallsCount: lotto.numberOfWinBallsStrong,
    maxWinMultiplierSum: sumOfBest(lotto.ballModels, lotto.numberOfWinBallsRegular),
    maxWinStrongMultiplierSum: sumOfBest(lotto.strongBalls, lotto.numberOfWinBallsStrong),
  };
}

const winTypes = ['DOUBLE', 'TRIPLE', 'STRAIGHT'] as const;
const readDice = reader({
  dice: { diceFaces: list({ id: must(int), multiplier: num }) },
  additionalWins: list({ type: text, multiplier: num }),
});

function pipvaultSettings(raw: unknown) {
  const { dice, additionalWins: offered } = readDice(raw);
  const diceFaces = dice.diceFaces.toSorted((a, b) => b.multiplier - a.multiplier);
  const [topDiceFace] = diceFaces;
  if (!topDiceFace) return undefined;
  const additionalWins = offered.flatMap(({ type, multiplier }) =>
    winTypes.flatMap((known) => (known === type ? { type: known, multiplier } : [])),
  );
  return { diceFaces, topDiceFace, topMultiplier: topDiceFace.multiplier, additionalWins };
}

/** For log lines. */
export function pipvaultSettingsText(settings: ReturnType<typeof pipvaultSettings>): string {
  if (!settings) return 'PipvaultBonusSettings(EMPTY)';
  const joined = (things: readonly object[]) => things.map((thing) => JSON.stringify(thing)).join(', ') || '[]';
  return `PipvaultBonusSettings(${[settings.diceFaces, [settings.topDiceFace], settings.additionalWins].map(joined).join('; ')})`;
}

/** Other types, such as the mega bonus, get the server's record as it is. */
export const settingsBuilders = {
  SPECIAL_BONUS: reader(TimeBonusSettings),
  LOTTO_BONUS: lottoSettings,
  LOTTO_BONUS_DELUXE: lottoDeluxeSettings,
  PIPVAULT: pipvaultSettings,
  PIPVAULT_DELUXE: pipvaultSettings,
} satisfies Builders;

const readHeld = reader({ bonusId: text });
const diceRoll = reader({ bonusId: must(text), faces: list(int), additionalWinType: text, multiplier: num, coins: num });

export const resultBuilders = {
  SPECIAL_BONUS: (raw) => (readHeld(raw).bonusId ? readHeld(raw) : undefined),
  PIPVAULT: diceRoll,
  PIPVAULT_DELUXE: diceRoll,
} satisfies Builders;

export type Builders = Partial<Record<BonusType, Field<unknown>>>;
export type Built<B extends Builders, T extends BonusType> = B extends Record<T, Field<infer Value>> ? Value : unknown;
