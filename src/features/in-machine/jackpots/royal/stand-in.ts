import type { JackpotPoolType } from '../../../../machine/progressive-jackpot/api.ts';
import { Random } from '../../../../runtime/random.ts';
import { hears, Spun } from '../../../../stand-in/events.ts';
import { operators } from '../../../../stand-in/operators.ts';
import { tell } from '../../../../stand-in/people.ts';
import type { Player } from '../../../../stand-in/player.ts';
import { standIn } from '../../../../stand-in/stand-in.ts';
import { amountIn, contribute, growthOf, poolOf } from '../progressive/pools.stand-in.ts';
import { holdWheelGame } from '../wheel-game/games.stand-in.ts';
import { CommunalJackpotReward, CommunalJackpotServer } from './server.ts';

operators({ on: ['royalCommunalJackpot'] });

const pools: readonly JackpotPoolType[] = ['MINOR', 'MAJOR', 'GRAND', 'SUPER'];
/** Its wheel is the royal one. */
export const communal = { id: 10, kind: 'UNKNOWN', name: 'Royal Jackpot', machines: [491, 396, 709, 466, 479, 7], pools } as const;
/** From these bets on spins can bring the wheel, higher bets more often. */
const ranges = [
  { betFrom: 2000, everySpins: 1200 },
  { betFrom: 20_000, everySpins: 900 },
] as const;

export function findRoyalGame(player: Player, bet: number, stopsAt?: number): void {
  const gameGuid = holdWheelGame(player, 'royal', bet, stopsAt);
  tell(player, CommunalJackpotReward, { status: 'REWARDED', result: JSON.stringify({ gameGuid, gameConfigId: 'royal' }) });
}

const chance = new Random();
hears(Spun, (player, { machine, kind, bet }) => {
  if (kind !== 'spin' || !communal.machines.some((each) => each === machine)) return;
  contribute(communal, bet);
  const range = ranges.findLast(({ betFrom }) => bet >= betFrom);
  if (range && chance.chance(1 / range.everySpins)) findRoyalGame(player, bet);
});

const stateOf = (type: JackpotPoolType) => poolOf(communal.id, type);

export const communalJackpotStandIn = standIn(CommunalJackpotServer, {
  info: () => ({
    jackpotConfigId: 'royal',
    maxJackpotBetFrom: ranges.at(-1)!.betFrom,
    betRanges: ranges.map(({ betFrom }) => ({
      betFrom,
      prizePools: pools.map((type) => ({ version: stateOf(type).round, amount: Math.floor(amountIn(stateOf(type), type)) })),
    })),
    showEntranceScreen: true,
    antebet: undefined,
    assetId: undefined,
  }),
  machines: () => [{ gameInfo: { assetId: 1, machines: communal.machines } }],
  instance: () => ({
    jackpotInstanceId: 'royal',
    maxAvailableJackpotIndex: pools.length - 1,
    activeMiniGames: [],
    prizePools: pools.map((type, jackpotIndex) => {
      const { round, winner } = stateOf(type);
      return {
        jackpotIndex,
        amount: Math.floor(amountIn(stateOf(type), type)),
        amountPerSecond: growthOf(type),
        lastWinnerUserId: winner ? String(winner.id) : '',
        lastWinnerName: winner?.name ?? '',
        version: String(round),
      };
    }),
  }),
});
