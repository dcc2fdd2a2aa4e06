import { clock } from '../../../runtime/clock.ts';
import { clamp } from '../../../runtime/numbers.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { usualBet } from '../../../stand-in/economy.ts';
import { hears, Spun, TimePassed } from '../../../stand-in/events.ts';
import { isRunning } from '../../../stand-in/flags.ts';
import { coinsWorthBets, type Item, item } from '../../../stand-in/inventory.ts';
import { leaderboard } from '../../../stand-in/leaderboard.ts';
import { operators } from '../../../stand-in/operators.ts';
import { tell } from '../../../stand-in/people.ts';
import type { Player } from '../../../stand-in/player.ts';
import { keeps } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { days, hours, seasonal, type Season } from '../../../stand-in/time.ts';
import { holdBonus } from '../../../store/user-bonuses/stand-in.ts';
import { SpinnersLeagueRunUpdated, SpinnersLeagueServer } from './server.ts';

const timing = { days: 7 };
export const league = leaderboard('spinnersLeague', { ...timing, residents: 40, topScore: 6000 });
/** Points that lead onto the board, and the places that are seen there. */
const [threshold, shownPlaces] = [20, 30];

/** Each up to its place; further ones win nothing. */
const prizes = [
  { upTo: 1, bets: 300, items: [item(SkuId.GEMS, 60), item(SkuId.GLIM_BUCKS, 10)] },
  { upTo: 2, bets: 200, items: [item(SkuId.GEMS, 40), item(SkuId.GLIM_BUCKS, 5)] },
  { upTo: 3, bets: 150, items: [item(SkuId.GEMS, 25)] },
  { upTo: 10, bets: 60, items: [] },
  { upTo: 20, bets: 25, items: [] },
];
function prizeFor(player: Player, rank: number): Item[] {
  const prize = prizes.find(({ upTo }) => rank <= upTo);
  return prize ? [coinsWorthBets(player, prize.bets), ...prize.items] : [];
}

interface Result {
  readonly runId: string;
  readonly rank: number;
  readonly bonusId: string;
  readonly rewards: Item[];
  isSeen: boolean;
}
const resultsOf = keeps('spinnersLeague results', () => ({ last: undefined as Result | undefined }));
const idOf = ({ id }: Season) => `spinners-${id}`;

export const spinnerOf = seasonal(
  'spinnersLeague',
  timing,
  () => ({ joined: false, prevScore: 0, triggerName: '' }),
  (player, { joined, season }) => {
    const place = joined && league.standings(season).find(({ id }) => id === player.id);
    if (!place || place.score < threshold) return;
    const rewards = prizeFor(player, place.rank);
    const bonusId = rewards.length > 0 ? holdBonus(player, 'SPINNERS_LEAGUE', rewards) : '';
    resultsOf(player).last = { runId: idOf(season), rank: place.rank, bonusId, rewards, isSeen: false };
  },
);

function runOf(player: Player) {
  const { joined, prevScore, triggerName, season } = spinnerOf(player);
  const own = league.standings().find(({ id }) => id === player.id);
  const left = season.endsAt - clock.now();
  const inBoard = joined && (own?.score ?? 0) >= threshold;
  return {
    runId: idOf(season),
    name: 'Spinners League',
    contestType: 'LEADERBOARD',
    tags: ['spinners'],
    durationMs: days(timing.days),
    timeToStartMs: season.startsAt - clock.now(),
    timeToFinishMs: left,
    timeLeftToJoinRunMs: left - hours(1),
    timeLeftToEnterBoardMs: left - hours(1),
    joined,
    inBoard,
    scoreThreshold: threshold,
    ...(joined && own && { user: { rank: own.rank, score: own.score, prevScore, triggerName } }),
  };
}
const tellRun = (player: Player) => tell(player, SpinnersLeagueRunUpdated, runOf(player), { confirm: false });

export function scorePoints(player: Player, points: number, triggerName = 'SPIN'): void {
  const mine = spinnerOf(player);
  Object.assign(mine, { prevScore: league.scoreOf(player), triggerName });
  league.add(player, points);
  tellRun(player);
}

hears(Spun, (player, { kind, bet, win }) => {
  if (!isRunning(player, 'spinnersLeague') || !spinnerOf.peek(player).joined) return;
  const stake = clamp(Math.round((2 * bet) / usualBet(player)), 1, 6);
  const isBig = win >= 10 * bet;
  if (kind === 'spin' || isBig) scorePoints(player, stake * (isBig ? 6 : 1), isBig ? 'BIG_WIN' : 'SPIN');
});

/** Others have passed the player meanwhile, or fallen behind. */
const toldRankOf = keeps('spinnersLeague told', () => ({ rank: 0 }));
hears(TimePassed, (player) => {
  if (!isRunning(player, 'spinnersLeague') || !spinnerOf(player).joined) return;
  const rank = runOf(player).user?.rank ?? 0;
  const told = toldRankOf(player);
  if (told.rank !== rank) tellRun(player);
  told.rank = rank;
});

operators({
  messages: [
    (player) =>
      isRunning(player, 'spinnersLeague')
        ? { id: 'spinners-league-banner', priority: 3, data: { type: 'LOBBY_BANNER', action: 'OPEN_SPINNERS_LEAGUE' } }
        : undefined,
  ],
  assets: {
    spinners_league: [
      { name: 'source_SPIN', kind: 'IMAGE', data: 'SpinnersLeague/Widget/top' },
      { name: 'source_BIG_WIN', kind: 'IMAGE', data: 'ui/star' },
    ],
  },
});

const hasLeague = (player: Player) => isRunning(player, 'spinnersLeague');
export const spinnersLeagueStandIn = standIn(SpinnersLeagueServer, {
  activeRun: (player) => (hasLeague(player) ? { run: runOf(player) } : {}),
  join(player, { runId }) {
    const mine = spinnerOf(player);
    if (!hasLeague(player) || runId !== idOf(mine.season)) refuse(410, `The run ${runId} is over.`);
    mine.joined = true;
    league.add(player, 0);
    return { run: runOf(player) };
  },
  board: (player) => ({
    places: league
      .standings()
      .slice(0, shownPlaces)
      .map(({ id, name, avatar, score, rank }) => {
        const [firstName = '', ...rest] = name.split(' ');
        const rewardsInfo = prizeFor(player, rank);
        return { userId: String(id), userInfo: { firstName, lastName: rest.join(' '), photoUrl: avatar }, score, rank, rewardsInfo };
      }),
  }),
  lastResult(player) {
    spinnerOf(player); // settles the run that is over
    return { result: resultsOf(player).last };
  },
  resultSeen(player, { runId }) {
    const { last } = resultsOf(player);
    if (last?.runId === runId) last.isSeen = true;
    return {};
  },
});
