/** The server's side: how the dice fall, and what they pay. */

import { activeBooster } from '../../../features/shared/boosters/stand-in.ts';
import { clamp } from '../../../runtime/numbers.ts';
import { Random } from '../../../runtime/random.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { coinsFor } from '../../../stand-in/economy.ts';
import { Granted, hears } from '../../../stand-in/events.ts';
import { item } from '../../../stand-in/inventory.ts';
import { tell } from '../../../stand-in/people.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { sells } from '../../../stand-in/sales.ts';
import { skuOf } from '../../../store/rewards/sku.ts';
import { BonusChanged } from '../../../store/time-bonuses/server.ts';
import { specialBonusCoins, timeBonus } from '../../../store/time-bonuses/stand-in.ts';
import { BonusCollected } from '../../../store/user-bonuses/stand-in.ts';

/** What a face multiplies, by its place on the die. The more it gives, the rarer it falls. */
const dice = { PIPVAULT: [1, 3, 2, 8, 1, 2, 4, 20], PIPVAULT_DELUXE: [10, 25, 15, 50, 10, 20, 30, 100] };
type Kind = keyof typeof dice;
const extras = { DOUBLE: 0.5, TRIPLE: 3, STRAIGHT: 1 };
const jokerMultiplier = 2;
const deluxePrice = 1.99;
/** What a roll of the deluxe die multiplies on average. */
const deluxeMean = 19;

/** A plain roll of the deluxe die is worth its price in the store. With the joker and extra wins it brings more. */
function facesOf(player: Player, kind: Kind): readonly number[] {
  if (kind === 'PIPVAULT') return dice[kind];
  const part = clamp(coinsFor(player, deluxePrice) / (deluxeMean * specialBonusCoins(player)), 0.25, 1);
  return dice[kind].map((multiplier) => Math.round(multiplier * part));
}

interface Dice {
  /** The last two rolls, as multipliers' places. */
  rolled: number[];
  /** The numbers that the player saw there: the next die may have others. Older rolls were kept without them. */
  seen?: number[];
  hasDeluxe: boolean;
  isRolled: boolean;
}
export const diceOf = keeps('dice', (): Dice => ({ rolled: [], hasDeluxe: false, isRolled: false }));

/** Of three rolls, the oldest first. */
export function extraWinOf(multipliers: readonly number[]): keyof typeof extras | '' {
  const [first = NaN, second = NaN, third = NaN] = multipliers.length < 3 ? [NaN, ...multipliers.slice(-2)] : multipliers;
  if (second === third) return first === second ? 'TRIPLE' : 'DOUBLE';
  return first < second && second < third ? 'STRAIGHT' : '';
}

function roll(player: Player, kind: Kind, random = new Random()) {
  const held = diceOf(player);
  const multipliers = facesOf(player, kind);
  const face = random.weighted(multipliers.map((multiplier, place) => [place, 1 / multiplier] as const));
  const faces = [...held.rolled, face];
  const seen = [...(held.seen ?? held.rolled.map((place) => multipliers[place]!)), multipliers[face]!];
  // A paid die brings its joker along, also when it has waited for the next roll for longer than the booster runs.
  const joker = kind === 'PIPVAULT_DELUXE' || activeBooster(player, SkuId.PIPVAULT) ? jokerMultiplier : 1;
  const additionalWinType = extraWinOf(seen);
  const win = specialBonusCoins(player) * multipliers[face]! * joker;
  const coins = Math.round(win * (1 + (additionalWinType ? extras[additionalWinType] : 0)));
  Object.assign(held, { rolled: faces.slice(-2), seen: seen.slice(-2), isRolled: true });
  return {
    items: [skuOf(SkuId.COINS, coins)],
    result: { faces: faces.map((place) => place + 1), additionalWinType, multiplier: joker, coins },
  };
}

const game = (kind: Kind) => ({
  settings: (player: Player) => ({
    dice: { diceFaces: facesOf(player, kind).map((multiplier, place) => ({ id: place + 1, multiplier })) },
    additionalWins: Object.entries(extras).map(([type, multiplier]) => ({ type, multiplier })),
  }),
  play: (player: Player) => roll(player, kind),
});

// A die that is paid comes before the plain one.
timeBonus('PIPVAULT_DELUXE', { ...game('PIPVAULT_DELUXE'), isDue: (player) => diceOf(player).hasDeluxe });
/** Every third bonus is rolled for, and all of them while the player has the dice booster. */
timeBonus('PIPVAULT', {
  ...game('PIPVAULT'),
  isCommon: true,
  isDue: (player, count) => count % 3 === 2 || activeBooster(player, SkuId.PIPVAULT),
});

hears(Granted, (player, { skuId }) => void (skuId === SkuId.PIPVAULT && tell(player, BonusChanged, {}, { confirm: false })));

hears(BonusCollected, (player, { bonusType }) => {
  if (bonusType === 'PIPVAULT' || bonusType === 'PIPVAULT_DELUXE') diceOf(player).isRolled = false;
  if (bonusType === 'PIPVAULT_DELUXE') diceOf(player).hasDeluxe = false; // one that was paid late, after the plain die, waits
});

sells(
  'PIPVAULT_DELUXE',
  (player) =>
    diceOf(player).isRolled || diceOf(player).hasDeluxe
      ? []
      : [{ cost: deluxePrice, items: [item(SkuId.PIPVAULT, { durationSec: 3600 })] }],
  {
    isTheirs: (player) => diceOf(player).hasDeluxe,
    bought: (player) => void (diceOf(player).hasDeluxe = true),
  },
);
