import { int, list, maybe, num, type Of, oneOf, or, text } from '../../../../runtime/record.ts';
import { Sku } from '../../../../store/rewards/api.ts';

const Wedge = {
  wedgeIndex: int,
  wedgeType: oneOf('REGULAR', 'JACKPOT', 'ROYAL_JACKPOT', 'MULTIPLICATOR'),
  bundle: list(Sku),
  /** Of a jackpot: from 0, the smallest one. */
  jackpotIndex: int,
  coinReward: num,
  multiplicator: or(num, 1),
};
export type JackpotAndWheelWedge = Of<typeof Wedge>;

export const JackpotAndWheelGame = {
  gameGuid: text,
  assetId: text,
  /** In the order of the wheel; those of the royal wheel circle by circle, from the rim to the heart. */
  wedges: list(Wedge),
  /** How many wedges each circle of the royal wheel has. */
  circles: list(int),
  /** What multipliers multiply. */
  baseValue: num,
  jackpotConfigId: text,
  presentation: oneOf('REGULAR', 'HIGH_ROLLER', 'ROYAL'),
  /** Coins in each of its jackpots. */
  pools: list(num),
};
export type JackpotAndWheelGame = Of<typeof JackpotAndWheelGame>;
export const MaybeGame = { game: maybe(JackpotAndWheelGame) };

/** Names of states and jackpots, by their index. */
export const jackpotStates = ['minor', 'major', 'grand', 'super'] as const;

const isMultiplicatorWedge = ({ wedgeType }: JackpotAndWheelWedge) => wedgeType === 'MULTIPLICATOR';
type Wedges = Pick<JackpotAndWheelGame, 'wedges'>;
export const isPremium = ({ wedges }: Wedges): boolean => wedges.some(isMultiplicatorWedge);
export const isFree = (game: Wedges): boolean => !isPremium(game);
export const hasIncreasingMultiplicators = ({ wedges }: Wedges): boolean =>
  wedges.some((wedge) => isMultiplicatorWedge(wedge) && wedge.multiplicator > 1);
