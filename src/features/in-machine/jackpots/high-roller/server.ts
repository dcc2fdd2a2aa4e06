import { anything, flag, list, must, num, type Of, or, record, text } from '../../../../runtime/record.ts';
import { get, message, server } from '../../../../runtime/server.ts';

const PRIZE_POOLS_AMOUNT = 4;

const PrizePool = record({ version: num, amount: must(num) }, [
  ({ version, amount }) => version >= 0 && amount >= 0,
  'a pool of 0 or more',
]);

/** Unlike `list`, one bad entry refuses them all. */
const all =
  <T>(read: (raw: unknown, at?: string) => T) =>
  (raw: unknown, at?: string): T[] =>
    Array.isArray(raw) ? raw.map((entry) => read(entry, at)) : [];

const BetRange = record(
  { betFrom: num, prizePools: all(PrizePool) },
  [({ betFrom }) => betFrom >= 0, 'a bet of 0 or more'],
  [({ prizePools }) => prizePools.length === PRIZE_POOLS_AMOUNT, `${PRIZE_POOLS_AMOUNT} prize pools`],
);

export const JackpotInfo = record(
  {
    jackpotConfigId: text,
    maxJackpotBetFrom: must(num),
    betRanges: all(BetRange),
    showEntranceScreen: or(flag, true),
    antebet: anything,
    assetId: anything,
  },
  [({ jackpotConfigId }) => jackpotConfigId !== '', 'a jackpot with an id'],
  [({ maxJackpotBetFrom }) => maxJackpotBetFrom >= 0, 'a bet of 0 or more'],
  [({ betRanges }) => betRanges.length > 0, 'at least one range of bets'],
);
export type JackpotInfo = Of<typeof JackpotInfo>;

export const HighRollerServer = server('stage_data:high_roller_jackpot_server_path', {
  info: get('info', { jackpotConfigIds: list(text) }, (raw: unknown, at?: string) =>
    Array.isArray(raw) ? list(JackpotInfo)(raw, at) : [],
  ),
});

export const PrizePoolsChanged = message('highRollerJackpot.prizePools', {}, 'UNHEARD');
