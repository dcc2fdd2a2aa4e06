/** The server's side: the missions of each day and their gifts. */

import { ArenaRewardCollected, holdArenaReward, sendToInbox } from '../../../lobby/arena-rewards/stand-in.ts';
import { clock } from '../../../runtime/clock.ts';
import { sum } from '../../../runtime/numbers.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { hears, Spun } from '../../../stand-in/events.ts';
import { isOn, timingOf } from '../../../stand-in/flags.ts';
import { type Goal, goal, isReached, pursues } from '../../../stand-in/goals.ts';
import { bundle, coinsAndGems, grants, item } from '../../../stand-in/inventory.ts';
import { tell } from '../../../stand-in/people.ts';
import type { Player } from '../../../stand-in/player.ts';
import { sells } from '../../../stand-in/sales.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { leavesTimeToBuy, type Season, seasonal } from '../../../stand-in/time.ts';
import { achieves, tellAchievement } from '../../albums/achievements/stand-in.ts';
import { earnDashPoints } from './pass/stand-in.ts';
import { type DashesChallenge, DashesChanged, DashesServer } from './server.ts';

const gift = (id: string, bets: number, gems = 0) => bundle(id, (player) => coinsAndGems(player, bets, gems));

interface Plan {
  readonly type: DashesChallenge['type'];
  readonly counts: string;
  readonly target: number;
  readonly spinsLimit?: number;
  readonly bundleId: string;
  /** For the pass. */
  readonly points: number;
}
const plan: readonly Plan[] = [
  { type: 'REGULAR', counts: 'spins', target: 15, bundleId: gift('dash_1', 3), points: 10 },
  { type: 'REGULAR', counts: 'wins', target: 8, bundleId: gift('dash_2', 4), points: 10 },
  { type: 'REGULAR', counts: 'spins', target: 40, bundleId: gift('dash_3', 5, 3), points: 15 },
  { type: 'REGULAR', counts: 'wins', target: 12, spinsLimit: 60, bundleId: gift('dash_4', 8), points: 15 },
  { type: 'REGULAR', counts: 'bigWins', target: 1, bundleId: gift('dash_5', 10, 8), points: 20 },
  { type: 'POWER', counts: 'wins', target: 25, spinsLimit: 100, bundleId: gift('dash_power_1', 20, 5), points: 30 },
  { type: 'POWER', counts: 'bigWins', target: 2, bundleId: gift('dash_power_2', 30, 10), points: 40 },
];
/** What the missions of a day bring for the pass. */
export const pointsADay = sum(plan.map(({ points }) => points));

interface Mission extends Goal {
  readonly place: number;
  readonly isPower: boolean;
  status: DashesChallenge['status'];
  spins: number;
  spinsLimit: number;
  rewardId: number;
}
const begin = (_: Player, { id }: Season) => ({
  day: id,
  missions: plan.map(({ type, counts, target, spinsLimit = 0 }, place): Mission => {
    const status = place === 0 ? 'READY_TO_START' : 'LOCKED';
    return { ...goal({ counts, target }), place, isPower: type === 'POWER', status, spins: 0, spinsLimit, rewardId: 0 };
  }),
});
/** Gifts that nobody has collected by the day's end go to the inbox. */
export const dashesOf = seasonal('dashes', timingOf('dashes'), begin, (player, { missions }) => {
  for (const { rewardId, place } of missions) {
    if (!rewardId) continue;
    sendToInbox(player, rewardId); // finds nothing if the player is collecting it right now
    earnDashPoints(player, plan[place]!.points);
  }
});
/** A gift that waits still brings its points, and a mission that has failed can go on. */
export const pointsLeftToday = (player: Player): number =>
  sum(dashesOf.peek(player).missions.map(({ place, status, rewardId }) => (status === 'FINISHED' && !rewardId ? 0 : plan[place]!.points)));

const idOf = (day: number, place: number) => day * 100 + place;
const achievementOf = (day: number, { place, counts, target, progress, spins, spinsLimit }: Mission) => ({
  id: `dash-${idOf(day, place)}`,
  uniqueId: String(idOf(day, place)),
  type: counts,
  description: '',
  progress,
  eventsCount: spins,
  target,
  conditions: (spinsLimit ? { spinsLimit } : {}) as Record<string, number>,
});
achieves((player) => {
  if (!isOn(player, 'dashes')) return [];
  const { day, missions } = dashesOf(player);
  return missions.map((mission) => achievementOf(day, mission));
});

const isRunning = ({ status }: Pick<Mission, 'status'>) => status === 'RUNNING';
const running = (player: Player, dashes: (player: Player) => { readonly missions: readonly Mission[] }) =>
  isOn(player, 'dashes') ? dashes(player).missions.filter(isRunning) : [];
const told = (player: Player, mission: Mission) => tellAchievement(player, achievementOf(dashesOf(player).day, mission));

/** Spins that count for nothing use up those of a mission with a limit, too. */
hears(Spun, (player, { kind }) => {
  if (kind !== 'spin' || !isOn(player, 'dashes') || !dashesOf.peek(player).missions.some(isRunning)) return;
  for (const mission of running(player, dashesOf)) {
    mission.spins++;
    if (mission.spinsLimit > 0 && mission.spins >= mission.spinsLimit) mission.status = 'FAILED';
    told(player, mission);
  }
});
pursues(dashesOf, running, (player, moved) => {
  for (const mission of moved) {
    if (isReached(mission)) {
      mission.status = 'FINISHED';
      mission.rewardId = holdArenaReward(player, plan[mission.place]!.bundleId);
    }
    told(player, mission);
  }
});

hears(ArenaRewardCollected, (player, { rewardId }) => {
  const { missions } = dashesOf(player);
  const done = missions.find((mission) => mission.rewardId === rewardId);
  if (!done) return;
  done.rewardId = 0;
  earnDashPoints(player, plan[done.place]!.points);
  const next = missions[done.place + 1];
  if (next?.status === 'LOCKED') next.status = 'READY_TO_START';
  tell(player, DashesChanged, {}, { confirm: false });
});

const failed = (player: Player) => dashesOf(player).missions.find(({ status }) => status === 'FAILED');
grants(SkuId.DASHES_EXTRA_SPINS, (player, { amount = 0 }) => {
  const mission = failed(player);
  if (!mission) return;
  mission.spinsLimit += amount;
  mission.status = 'RUNNING';
});
/** Near midnight the spins would come too late. */
sells('EXTEND_CHALLENGE', (player) =>
  failed(player) && leavesTimeToBuy(dashesOf(player).season)
    ? [{ cost: 12, currency: 'GEMS', items: [item(SkuId.DASHES_EXTRA_SPINS, 25)] }]
    : [],
);

function recordOf(player: Player) {
  const { day, missions, season } = dashesOf(player);
  if (season.endsAt <= clock.now()) return undefined;
  return {
    ttl: Math.max(1000, season.endsAt - clock.now()),
    challenges: missions.map((mission) => {
      const { place, status, rewardId } = mission;
      const { type, bundleId } = plan[place]!;
      return {
        id: idOf(day, place),
        index: plan.slice(0, place).filter((one) => one.type === type).length,
        type,
        status,
        extendable: status === 'FAILED' && leavesTimeToBuy(season),
        rewardId: rewardId ? String(rewardId) : '',
        achievementId: achievementOf(day, mission).id,
        bundleId,
        assetKeys: [],
      };
    }),
  };
}

export const dashesStandIn = standIn(DashesServer, {
  regularChallenges: recordOf,
  start(player, { challengeIds }) {
    const { day, missions } = dashesOf(player);
    for (const mission of missions)
      if (mission.status === 'READY_TO_START' && challengeIds.includes(idOf(day, mission.place))) mission.status = 'RUNNING';
    return recordOf(player);
  },
});
