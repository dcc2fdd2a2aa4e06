import { rankMultiplier } from '../../features/progression/ranks/stand-in.ts';
import { clock } from '../../runtime/clock.ts';
import { type BonusType, SkuId } from '../../runtime/server/kinds.ts';
import { economy } from '../../stand-in/economy.ts';
import { hears, LevelledUp } from '../../stand-in/events.ts';
import { tell } from '../../stand-in/people.ts';
import { keeps, type Player } from '../../stand-in/player.ts';
import { refuse } from '../../stand-in/refusal.ts';
import { standIn } from '../../stand-in/stand-in.ts';
import { type Sku, skuOf } from '../rewards/sku.ts';
import { BonusCollected, holdBonus } from '../user-bonuses/stand-in.ts';
import { BonusChanged, TimeBonusServer } from './server.ts';

export interface TimeBonusGame {
  settings(player: Player, configurationId: number): unknown;
  /** `result` goes to the client, with the `bonusId` under which the items are held. */
  play(player: Player): { readonly items: readonly Sku[]; readonly result?: object; readonly bonusInfo?: unknown };
  /** Whether it takes the place of the plain coins, when the player has collected so many bonuses. */
  isDue?(player: Player, count: number): boolean;
  /** It comes as often as the plain coins, and leaves the turn to every rarer kind that is due. */
  readonly isCommon?: true;
  /** The player has paid for it: it needs no waiting, comes before all others, and the next free bonus stays when it is. */
  readonly isPaid?: true;
  /** Of the lotto: the days that it takes, and those that are left. */
  days?(player: Player): { readonly timeToNextBonus: number; readonly requiredNumberOfDays: number };
  /** Of the mega bonus: the smaller ones that build up to it. */
  power?(player: Player): { readonly collected: number; readonly required: number };
}

const { coins, everyMs } = economy.timedBonus;
const games = new Map<BonusType, TimeBonusGame>();
/** A feature's own kind of timed bonus. Of several that are due, the first comes. */
export const timeBonus = (type: BonusType, game: TimeBonusGame): void => void games.set(type, game);

/** What the plain bonus pays. Those that multiply it promise so many times this. */
export const specialBonusCoins = (player: Player): number => Math.round(coins(player.level) * rankMultiplier(player, 'FREEMIUM'));

timeBonus('SPECIAL_BONUS', {
  settings: (player) => ({
    intervalInSeconds: everyMs / 1000,
    bonusWinValue: specialBonusCoins(player),
    clubMultiplier: 1,
    prasMultiplier: 1,
  }),
  play: (player) => ({ items: [skuOf(SkuId.COINS, specialBonusCoins(player))] }),
});

const tellOfChange = (player: Player) => tell(player, BonusChanged, {}, { confirm: false });
hears(LevelledUp, tellOfChange);

interface Bonus {
  count: number;
  readyAt: number;
  /** What the player has seen last. It can be played although another kind is due by now, such as with a booster. */
  offered?: BonusType;
  played?: { readonly type: BonusType; readonly result: { readonly bonusId: string } };
}
/** A new player finds the first bonus ready. */
export const bonusOf = keeps('timedBonus', (): Bonus => ({ count: 0, readyAt: 0 }));

function typeFor(player: Player): BonusType {
  const { played, count } = bonusOf(player);
  const due = [...games].filter(([, game]) => game.isDue?.(player, count));
  const next = due.find(([, game]) => game.isPaid) ?? due.find(([, game]) => !game.isCommon) ?? due[0];
  return played?.type ?? next?.[0] ?? 'SPECIAL_BONUS';
}
const gameOf = (type: BonusType) => games.get(type) ?? refuse(404, `There is no timed bonus ${type}.`);

hears(BonusCollected, (player, { bonusId, bonusType }) => {
  const bonus = bonusOf(player);
  if (bonus.played?.result.bonusId !== bonusId) return;
  delete bonus.played;
  delete bonus.offered;
  tellOfChange(player); // another device may still offer it
  if (gameOf(bonusType).isPaid) return;
  bonus.count++;
  bonus.readyAt = clock.now() + everyMs;
});

export const timeBonusStandIn = standIn(TimeBonusServer, {
  info(player) {
    const [bonus, bonusTypeId] = [bonusOf(player), typeFor(player)];
    const { readyAt, played } = bonus;
    const { isPaid = false } = gameOf(bonusTypeId);
    bonus.offered = bonusTypeId;
    return {
      currentBonus: {
        bonusTypeId,
        coins: bonusTypeId === 'SPECIAL_BONUS' ? specialBonusCoins(player) : 0,
        readyAt: isPaid ? 0 : Math.max(0, readyAt - clock.now()),
        isRestore: isPaid || played !== undefined,
      },
      lottoBonus: games.get('LOTTO_BONUS')?.days?.(player) ?? { timeToNextBonus: 0, requiredNumberOfDays: 0 },
      megaBonus: games.get('MEGA_BONUS')?.power?.(player) ?? { collected: 0, required: 0 },
    };
  },
  settings: (player, { bonusTypeId, configurationId }) => gameOf(bonusTypeId).settings(player, configurationId),
  batchSettings: (player, { bonusTypeId, configurations }) => ({
    configurations: configurations.map(({ configurationId }) => ({
      configurationId,
      settings: gameOf(bonusTypeId).settings(player, configurationId),
    })),
  }),
  process(player, { bonusTypeId: type }) {
    const bonus = bonusOf(player);
    const { isPaid } = gameOf(type);
    const isOffered = type === bonus.offered && !bonus.played && !isPaid;
    if ((type !== typeFor(player) && !isOffered) || (!isPaid && bonus.readyAt > clock.now())) refuse(409, 'The bonus is not ready.');
    if (!bonus.played) {
      const { items, result, bonusInfo } = gameOf(type).play(player);
      bonus.played = { type, result: { ...result, bonusId: holdBonus(player, type, items, bonusInfo) } };
    }
    return bonus.played.result;
  },
});
