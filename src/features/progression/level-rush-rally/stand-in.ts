/** The server's side: how far the podiums lie apart, how long each stage lasts, and the boards on them. */

import { clock } from '../../../runtime/clock.ts';
import { clamp } from '../../../runtime/numbers.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { levelAfter, usualBet } from '../../../stand-in/economy.ts';
import { hears, LevelledUp } from '../../../stand-in/events.ts';
import { isRunning, timingOf } from '../../../stand-in/flags.ts';
import { item } from '../../../stand-in/inventory.ts';
import { operators, picture } from '../../../stand-in/operators.ts';
import { tell } from '../../../stand-in/people.ts';
import type { Player } from '../../../stand-in/player.ts';
import { sells } from '../../../stand-in/sales.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { hours, type Season, seasonal } from '../../../stand-in/time.ts';
import { heldBonuses, holdBonus, settleBonus } from '../../../store/user-bonuses/stand-in.ts';
import { faceliftAssetKey, faceliftSettings, milestoneAssetKey, milestoneIconAssetName, timesUpAssetName } from './assets.ts';
import { type LevelRushRallyChallenge, LevelRushRallyServer, RallyMoved } from './server.ts';

/**
 * Boards are stored and looked up under the same type; if the two differed, `runsOf` would never
 * find a waiting board.
 */
const bonusType = 'PACHINKO_REWARD';
/**
 * Sent with the challenge and built into the asset keys below, so both must use this one value for
 * the pictures to be found.
 */
const configId = '7';

/** The way to each podium in spins, the hours that it may take, and the board that stands on it. */
const stages = [
  { spins: 80, hours: 24, ballsCount: 5, bets: 40, boardId: 1 },
  { spins: 160, hours: 24, ballsCount: 8, bets: 120, boardId: 1 },
  { spins: 300, hours: 48, ballsCount: 12, bets: 400, boardId: 2 },
] as const;
const mostLevels = 15;

/** Those who race against the clock begin when they first see it. */
function stage(player: Player, index: number, season: Season) {
  // The target is at least one level up and at most 15: from level 13 it lies between 14 and 28,
  // however far the spins would carry the player.
  const { spins, hours: length } = stages[index]!;
  const finishLevel = clamp(levelAfter(player, spins), player.level + 1, player.level + mostLevels);
  // No stage outlasts the rally. One of 24 hours that begins 10 hours before the season's end gets
  // 10.
  return { index, finishLevel, endsAt: Math.min(clock.now() + hours(length), season.endsAt) };
}

/**
 * Level and points are kept as they were at the start, so that `runOf` can tell whether the player
 * has raced. The bet is fixed here too, so the prizes stay the same during a run.
 */
const freshRun = (player: Player, season: Season) => ({
  status: 'RUNNING' as LevelRushRallyChallenge['status'],
  startLevel: player.level,
  startPoints: player.experience,
  bet: usualBet(player),
  held: -1,
  bonusId: '',
  milestone: stage(player, 0, season),
});

type Run = ReturnType<typeof freshRun> & { readonly season: Season };

/**
 * The id is the same for all podiums of a season, which is why requests also name the podium.
 */
const idOf = ({ id }: Season) => `rally-${id}`;
const tellMoved = (player: Player, season: Season) => tell(player, RallyMoved, { challengeId: idOf(season) });

/** The board on the highest podium is the player's, however the run has ended. */
function end(player: Player, run: Run, status: LevelRushRallyChallenge['status']): void {
  run.status = status;
  tellMoved(player, run.season);
  // Without a podium there is no board, and a run that already has a bonus gets no second one. The
  // client has been told of the end in either case.
  if (run.held < 0 || run.bonusId) return;
  const { boardId, ballsCount: balls, bets } = stages[run.held]!;
  // With `held` 1 and a bet of 100, the board has 8 balls and a `maxWin` of 120 * 100 = 12000.
  const board = { boardId, balls, maxWin: bets * run.bet, openImmediately: false, levelUpMilestone: run.held };
  run.bonusId = holdBonus(player, bonusType, [item(SkuId.PACHINKO, board)]);
}

const flag = 'level-rush-rally.level-rush-rally-client-feature';

export const rallyOf = seasonal('levelRushRally', timingOf(flag), freshRun, (player, last) => {
  // An open run has to end before the bonus is settled, because `end` is what fills in `bonusId`.
  if (last.status === 'RUNNING' || last.status === 'REACHED') end(player, last, 'FAILED');
  settleBonus(player, last.bonusId);
});

/**
 * Only a running stage can be late; a player who stands on a podium may take their time to decide.
 * The deadline itself already counts as late.
 */
const isLate = ({ status, milestone }: Run) => status === 'RUNNING' && clock.now() >= milestone.endsAt;

/** The run as it is now: its time may be up. Whoever has not played since it began has lost nothing, and gets a new clock. */
export function runOf(player: Player) {
  const run = rallyOf(player);
  if (!isLate(run)) return run;
  // Points count as well as levels, so somebody who has played without levelling up has raced too.
  const hasRaced = player.level > run.startLevel || player.experience > run.startPoints;
  if (hasRaced) end(player, run, 'FAILED');
  else run.milestone = stage(player, 0, run.season);
  return run;
}

const runsFor = (player: Player) => isRunning(player, flag);

export function reachPodium(player: Player): void {
  // Goes through `runOf`, so a level gained after the deadline finds the run failed and earns no
  // podium.
  const run = runOf(player);
  const { index, finishLevel } = run.milestone;
  if (run.status !== 'RUNNING' || player.level < finishLevel) return;
  // Must be set before `end`, which picks the board by it.
  run.held = index;
  if (index === stages.length - 1) end(player, run, 'SUCCEEDED');
  else {
    run.status = 'REACHED';
    tellMoved(player, run.season);
  }
}
hears(LevelledUp, (player) => runsFor(player) && reachPodium(player));

function runsOf(player: Player) {
  const run = runsFor(player) && runOf(player);
  if (!run) return {};
  const { season, status, startLevel, bet, held, bonusId, milestone } = run;
  // The run keeps its `bonusId` for good, but the client is told of it only while the board is
  // still uncollected.
  const isHeld = heldBonuses(player, bonusType).some((bonus) => bonus.bonusId === bonusId);
  const challenge = {
    challengeId: idOf(season),
    challengeConfigId: configId,
    status,
    startLevel,
    currentMilestone: { index: milestone.index, finishLevel: milestone.finishLevel, endDate: milestone.endsAt - clock.now() },
    podiums: stages.map(({ ballsCount, bets }, i) => ({ ballsCount, maxWin: bets * bet, guaranteed: i <= held })),
    heldPodium: held,
    bonusId: isHeld ? bonusId : '',
  };
  return status === 'RUNNING' || status === 'REACHED' ? { current: challenge } : { completed: challenge };
}

/** The run in which the player has to decide about a podium; nothing when they have done so already, or the rally's end has. */
function undecided(player: Player, asked: { readonly challengeId: string; readonly podium: number }) {
  const run = runsFor(player) ? runOf(player) : undefined;
  // A repeated request changes nothing: after an answer about podium 0 the status is `RUNNING`,
  // and once podium 1 is reached `held` no longer matches. The caller still gets the current
  // state.
  return run?.status === 'REACHED' && run.held === asked.podium && idOf(run.season) === asked.challengeId ? run : undefined;
}

export const levelRushRallyStandIn = standIn(LevelRushRallyServer, {
  challenge: runsOf,
  keepSpinning(player, asked) {
    const run = undecided(player, asked);
    // There is always a next stage here, since the last podium ends the run without a decision.
    // `held` stays, so the podium already reached is not put at risk.
    if (run) Object.assign(run, { status: 'RUNNING', milestone: stage(player, run.held + 1, run.season) });
    return runsOf(player);
  },
  grabAndGo(player, asked) {
    const run = undecided(player, asked);
    if (run) end(player, run, 'QUIT');
    return runsOf(player);
  },
});

// Asking `runOf` first means that a run whose time has just run out no longer sells the booster.
sells('LEVEL_RUSH_RALLY_XP_BOOSTER', (player) =>
  runsFor(player) && runOf(player).status === 'RUNNING'
    ? [{ cost: 20, currency: 'GEMS', items: [item(SkuId.PROMO, { subSkuId: 'DOUBLE_XP', durationSec: 1800 })] }]
    : [],
);

operators({
  assets: {
    [milestoneAssetKey(configId)]: stages.map((_, i) => picture(milestoneIconAssetName(i), `LevelRushRally/board-${i + 1}`)),
    [faceliftAssetKey(configId)]: [picture(timesUpAssetName, 'LevelRushRally/times-up')],
    [faceliftSettings.assetId]: [{ name: faceliftSettings.name, kind: 'OBJECT', data: { isPromoShown: true } }],
  },
});
