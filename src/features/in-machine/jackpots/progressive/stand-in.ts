/** The server's side: who wins a jackpot, and how the player's jackpot points grow. */

import type { JackpotPoolType } from '../../../../machine/progressive-jackpot/api.ts';
import { clock } from '../../../../runtime/clock.ts';
import { Random } from '../../../../runtime/random.ts';
import { SkuId } from '../../../../runtime/server/kinds.ts';
import { hears, Spun } from '../../../../stand-in/events.ts';
import { isOn } from '../../../../stand-in/flags.ts';
import { grant, item } from '../../../../stand-in/inventory.ts';
import { operators } from '../../../../stand-in/operators.ts';
import { tell } from '../../../../stand-in/people.ts';
import { keeps, type Player } from '../../../../stand-in/player.ts';
import { refuse } from '../../../../stand-in/refusal.ts';
import { standIn } from '../../../../stand-in/stand-in.ts';
import { amountIn, contribute, growthOf, isClosed, jackpotOn, jackpots, poolOf, poolRules, takePool } from './pools.stand-in.ts';
import { type JackpotGame, JackpotGameFound, JackpotLevelReached, JackpotServer } from './server.ts';
import { drawWheels, type WheelWin } from './wheels.stand-in.ts';

operators({
  on: ['SuperJackpot', 'LinkedJackpot'],
  config: {
    jackpot_messages: { lobby: 2, session: 30, in_minutes: 2, interval_ms: 300_000 },
  },
});

const flagOf = { SUPER: 'SuperJackpot', LINKED: 'LinkedJackpot', UNKNOWN: '' } as const;
const jackpotFor = (player: Player, machine: number) => {
  const jackpot = jackpotOn(machine);
  return jackpot && isOn(player, flagOf[jackpot.kind]) ? jackpot : undefined;
};

/** A mini game that the player has found. Its prize has left the pool already and waits for them alone. */
interface WaitingGame {
  readonly game: JackpotGame;
  readonly optionIds: readonly string[];
  readonly coins: number;
}
export const jackpotsOf = keeps('progressiveJackpots', () => ({ games: 0, waiting: [] as WaitingGame[] }));
/** Kept apart from the waiting games, since every spin changes it. Older files have it among them. */
const progressOf = keeps('jackpot progress', (player) => {
  const { level = 1, points = 0 } = jackpotsOf(player) as { readonly level?: number; readonly points?: number };
  return { level, /** Coins played since the level began. */ points };
});

const chance = new Random();
/** One spin in so many brings wheels with an ordinary prize. */
const spinsForAGame = 250;
const wheelOdds = [
  [0, 85],
  [1, 12],
  [2, 3],
] as const;

/** The player finds a mini game with this outcome. False: that pool has just been won by somebody else. */
export function findGame(player: Player, machine: number, bet: number, win: WheelWin): boolean {
  const jackpot = jackpotOn(machine)!;
  const own = jackpotsOf(player);
  const states = jackpot.pools.map((type) => ({
    pool_type: type,
    name: type,
    prize: Math.floor(amountIn(poolOf(jackpot.id, type), type)),
  }));
  const taken = typeof win === 'object' ? undefined : takePool(player, jackpot.id, win);
  if (typeof win !== 'object' && taken === undefined) return false;
  const { wheels, optionIds, prize = 0 } = drawWheels(jackpot.pools, bet, win, chance);
  const game_id = `${player.id}-${++own.games}`;
  const game = { game_id, jackpot_id: jackpot.id, pools: states, wheels: wheels.map((options) => ({ options: [...options] })) };
  own.waiting.push({ game, optionIds, coins: taken ?? prize });
  tell(player, JackpotGameFound, { game_id });
  return true;
}

/** Every coin has the same chance: what a bet can expect of a pool is what it has put in. */
function luckOf(pools: readonly JackpotPoolType[], jackpot: number, bet: number): WheelWin | undefined {
  for (const type of pools) {
    const { share, betFrom } = poolRules[type];
    const pool = poolOf(jackpot, type);
    if (bet >= betFrom && !isClosed(pool) && chance.chance((bet * share) / amountIn(pool, type))) return type;
  }
  return chance.chance(1 / spinsForAGame) ? { prizeOnWheel: chance.weighted(wheelOdds) } : undefined;
}

const pointsIn = (level: number) => 1_000_000 * level;
const rewardOf = (level: number) => 5000 * level;
const progressionOf = ({ level, points }: ReturnType<typeof progressOf>) => ({
  level,
  levelReward: rewardOf(level),
  points,
  pointsInLevel: pointsIn(level),
});

/** Each level brings a wheel, each third one a better one, each tenth the best. Its prizes follow from the level, whatever the bet. */
const wheelFor = (level: number) => ({
  gameConfigId: level % 10 === 0 ? 'highRoller' : level % 3 === 0 ? 'premium' : 'regular',
  bet: pointsIn(level) / 2000,
});

function addPoints(player: Player, bet: number): void {
  const own = progressOf(player);
  own.points += bet;
  if (own.points < pointsIn(own.level)) return;
  while (own.points >= pointsIn(own.level)) {
    own.points -= pointsIn(own.level);
    grant(player, [item(SkuId.COINS, rewardOf(own.level++)), item(SkuId.JACKPOT_AND_WHEEL, wheelFor(own.level))]);
  }
  tell(player, JackpotLevelReached, progressionOf(own));
}

hears(Spun, (player, { machine, kind, bet }) => {
  const jackpot = kind === 'spin' ? jackpotFor(player, machine) : undefined;
  if (!jackpot) return;
  contribute(jackpot, bet);
  addPoints(player, bet);
  const win = luckOf(jackpot.pools, jackpot.id, bet);
  if (win) findGame(player, machine, bet, win);
});

export const progressiveJackpotStandIn = standIn(JackpotServer, {
  jackpots: (player) => ({
    jackpots: jackpots
      .filter(({ kind }) => isOn(player, flagOf[kind]))
      .map(({ id, kind, name, machines, pools }) => ({
        jackpot_id: id,
        jackpot_kind_id: kind,
        name,
        machines_info: machines.map((machine_id) => ({ machine_id })),
        // The highest stands on top.
        pools_info: pools.toReversed().map((type) => {
          const pool = poolOf(id, type);
          const { winner } = pool;
          return {
            pool_type: type,
            status: isClosed(pool) ? 'CLOSED' : 'OPEN',
            name: type,
            amount: amountIn(pool, type),
            amount_per_second: clock.now() < pool.since ? 0 : growthOf(type),
            bet_from: poolRules[type].betFrom,
            winner: winner && { ...winner, is_me: winner.id === player.id },
          } as const;
        }),
      })),
  }),
  progression: (player) => progressionOf(progressOf(player)),
  game: (player) => ({ game: jackpotsOf(player).waiting[0]?.game }),
  play(player, { game_id }) {
    const own = jackpotsOf(player);
    const waiting = own.waiting.find(({ game }) => game.game_id === game_id) ?? refuse(404, `The jackpot game ${game_id} has been played.`);
    own.waiting = own.waiting.filter((other) => other !== waiting);
    grant(player, [item(SkuId.COINS, waiting.coins)]);
    return { option_ids: waiting.optionIds, coins: waiting.coins };
  },
});
