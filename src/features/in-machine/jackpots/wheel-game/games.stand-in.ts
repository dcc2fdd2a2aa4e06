/** Which wheels there are, what lies on them, and what they pay. */

import type { JackpotPoolType } from '../../../../machine/progressive-jackpot/api.ts';
import { sum } from '../../../../runtime/numbers.ts';
import { Random } from '../../../../runtime/random.ts';
import { SkuId } from '../../../../runtime/server/kinds.ts';
import { grant, type Item, item } from '../../../../stand-in/inventory.ts';
import { tell } from '../../../../stand-in/people.ts';
import { keeps, type Player } from '../../../../stand-in/player.ts';
import { refuse } from '../../../../stand-in/refusal.ts';
import { amountIn, isClosed, poolOf, takePool } from '../progressive/pools.stand-in.ts';
import type { JackpotAndWheelGame, JackpotAndWheelWedge } from './game.ts';
import { WheelGameReceived } from './server.ts';

type Wedge = Partial<JackpotAndWheelWedge>;
interface Config {
  readonly presentation: JackpotAndWheelGame['presentation'];
  readonly circles?: readonly number[];
  /** Of the shared pools. */
  readonly jackpot: number;
  readonly wedges: (bet: number) => readonly Wedge[];
}

const coins = (times: number) => (bet: number) => ({ coinReward: times * bet, bundle: [item(SkuId.COINS, times * bet)] });
const gems = (amount: number) => () => ({ bundle: [item(SkuId.GEMS, amount)] });
const jackpot = (jackpotIndex: number) => () => ({ wedgeType: 'JACKPOT', jackpotIndex }) as const;
const times = (multiplicator: number) => () => ({ wedgeType: 'MULTIPLICATOR', multiplicator }) as const;
const royal = () => ({ wedgeType: 'ROYAL_JACKPOT', jackpotIndex: 3 }) as const;
const of =
  (...parts: readonly ((bet: number) => Wedge)[]) =>
  (bet: number) =>
    parts.map((part) => part(bet));

const [crowns, communal] = [1, 10];
const configs = {
  regular: {
    presentation: 'REGULAR',
    jackpot: crowns,
    wedges: of(jackpot(0), coins(10), gems(5), coins(25), coins(15), jackpot(1), coins(50), gems(10), coins(20), coins(30)),
  },
  premium: {
    presentation: 'REGULAR',
    jackpot: crowns,
    wedges: of(times(10), times(2), times(3), times(5), times(2), times(8), times(2), times(4), times(3), times(6)),
  },
  highRoller: {
    presentation: 'HIGH_ROLLER',
    jackpot: crowns,
    wedges: of(
      ...[3, 20, 40, 25, 60, 0, 30, 100, 20, 35, 50, 1, 25, 80, 30, 40, 2, 60, 20, 45, 30, 150].map((value) =>
        value < 4 ? jackpot(value) : coins(value),
      ),
    ),
  },
  royal: {
    presentation: 'ROYAL',
    circles: [8, 6, 4, 1],
    jackpot: communal,
    wedges: of(
      ...[10, 20, 15, 30, 10, 25, 15, 40].map(coins),
      coins(30),
      jackpot(0),
      coins(50),
      gems(10),
      jackpot(0),
      coins(40),
      jackpot(1),
      coins(100),
      jackpot(2),
      coins(80),
      royal,
    ),
  },
} satisfies Record<string, Config>;
export type WheelConfigId = keyof typeof configs;
const isConfig = (id: unknown): id is WheelConfigId => typeof id === 'string' && Object.hasOwn(configs, id);

const poolTypes: readonly JackpotPoolType[] = ['MINOR', 'MAJOR', 'GRAND', 'SUPER'];
/** One game in so many ends on a jackpot of this index. */
const gamesForAJackpot = [40, 400, 6000, 80_000];

interface HeldGame {
  readonly gameGuid: string;
  readonly config: WheelConfigId;
  readonly bet: number;
  /** Where it stops, for stories and tests. */
  readonly stopsAt?: number | undefined;
}
const gamesOf = keeps('jackpotAndWheel', () => ({ count: 0, held: [] as HeldGame[] }));

/** The player has one more game to play. Gives its id. */
export function holdWheelGame(player: Player, config: unknown, bet: number, stopsAt?: number): string {
  const games = gamesOf(player);
  const gameGuid = `wheel-${player.id}-${++games.count}`;
  games.held.push({ gameGuid, config: isConfig(config) ? config : 'regular', bet, stopsAt });
  return gameGuid;
}
/** The same, and they play it as soon as they can. */
export const giveWheelGame = (player: Player, config: unknown, bet: number, stopsAt?: number): void =>
  tell(player, WheelGameReceived, { gameGuid: holdWheelGame(player, config, bet, stopsAt) });

export const heldGame = (player: Player, guid: string): HeldGame | undefined =>
  gamesOf(player).held.find(({ gameGuid }) => !guid || gameGuid === guid);

const wedgesOf = ({ config, bet }: HeldGame): JackpotAndWheelWedge[] =>
  configs[config].wedges(bet).map((wedge, wedgeIndex) => ({
    wedgeType: 'REGULAR',
    bundle: [],
    jackpotIndex: -1,
    coinReward: 0,
    multiplicator: 1,
    ...wedge,
    wedgeIndex,
  }));

export function describe(held: HeldGame): JackpotAndWheelGame {
  const config: Config = configs[held.config];
  return {
    gameGuid: held.gameGuid,
    assetId: `jackpot_wheel_${held.config}`,
    wedges: wedgesOf(held),
    circles: [...(config.circles ?? [])],
    baseValue: 10 * held.bet,
    jackpotConfigId: String(config.jackpot),
    presentation: config.presentation,
    pools: poolTypes.map((type) => Math.floor(amountIn(poolOf(config.jackpot, type), type))),
  };
}

/** The best that a wheel can bring; nothing for one that doesn't exist. */
export function maxCoinsIn(config: string, bet: number): { readonly maxCoinsWinAmount: number } | undefined {
  if (!isConfig(config)) return undefined;
  const { wedges, baseValue, pools } = describe({ gameGuid: '', config, bet });
  const coins = wedges.map((wedge) => {
    if (isJackpot(wedge)) return pools[wedge.jackpotIndex]!;
    return wedge.multiplicator > 1 ? wedge.multiplicator * baseValue : wedge.coinReward;
  });
  return { maxCoinsWinAmount: Math.max(...coins) };
}

const chance = new Random();
const isJackpot = ({ wedgeType }: JackpotAndWheelWedge) => wedgeType === 'JACKPOT' || wedgeType === 'ROYAL_JACKPOT';

function draw(held: HeldGame): JackpotAndWheelWedge {
  const all = wedgesOf(held);
  if (held.stopsAt !== undefined) return all[held.stopsAt]!;
  const lucky = all.find((wedge) => isJackpot(wedge) && chance.chance(1 / gamesForAJackpot[wedge.jackpotIndex]!));
  return lucky ?? chance.pick(all.filter((wedge) => !isJackpot(wedge)))!;
}

export function playWheelGame(player: Player, guid: string) {
  const held = heldGame(player, guid) ?? refuse(404, `The game ${guid} has been played.`);
  const games = gamesOf(player);
  games.held = games.held.filter((other) => other !== held);
  let wedge = draw(held);
  const { jackpot } = configs[held.config];
  // Somebody may just have emptied the pool: then the wheel stops elsewhere.
  const type = poolTypes[wedge.jackpotIndex];
  if (isJackpot(wedge) && isClosed(poolOf(jackpot, type!))) wedge = wedgesOf(held).find((other) => !isJackpot(other))!;
  const won = isJackpot(wedge) ? takePool(player, jackpot, type!)! : wedge.multiplicator > 1 ? wedge.multiplicator * 10 * held.bet : 0;
  const rewards: readonly Item[] = won > 0 ? [item(SkuId.COINS, won)] : (wedge.bundle as readonly Item[]);
  grant(player, rewards);
  const paid = sum(rewards.map(({ skuId, skuData }) => (skuId === SkuId.COINS ? (skuData.amount ?? 0) : 0)));
  return { wedgeIndex: wedge.wedgeIndex, coins: paid, rewards };
}
