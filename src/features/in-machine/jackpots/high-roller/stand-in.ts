import { clock } from '../../../../runtime/clock.ts';
import { operators } from '../../../../stand-in/operators.ts';
import { standIn } from '../../../../stand-in/stand-in.ts';
import { days } from '../../../../stand-in/time.ts';
import { HighRollerServer } from './server.ts';

// No machine of this server pays it.
operators({ off: ['HighRollerJackpot'] });

const ranges = [100_000, 500_000];
const poolsInBets = [20, 100, 500, 5000];

/** The pools double in the course of a week. */
export const highRollerStandIn = standIn(HighRollerServer, {
  info: (_, { jackpotConfigIds }) =>
    jackpotConfigIds.map((jackpotConfigId) => ({
      jackpotConfigId,
      maxJackpotBetFrom: ranges.at(-1)!,
      betRanges: ranges.map((betFrom) => ({
        betFrom,
        prizePools: poolsInBets.map((bets) => ({
          version: Math.floor(clock.now() / days(7)),
          amount: Math.floor(betFrom * bets * (1 + ((clock.now() / days(7)) % 1))),
        })),
      })),
      showEntranceScreen: true,
      antebet: undefined,
      assetId: undefined,
    })),
});
