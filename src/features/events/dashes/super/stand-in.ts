/** The server's side of the super dash: one long mission after the other, and the stages of its booster. */

import { ArenaRewardCollected, holdArenaReward, sendToInbox } from '../../../../lobby/arena-rewards/stand-in.ts';
import { clock } from '../../../../runtime/clock.ts';
import { SkuId } from '../../../../runtime/server/kinds.ts';
import { hears, Spun } from '../../../../stand-in/events.ts';
import { isOn } from '../../../../stand-in/flags.ts';
import { type Goal, goal, isReached, pursues } from '../../../../stand-in/goals.ts';
import { bundle, bundleOf, coinsAndGems, grant, grants, type Item, item } from '../../../../stand-in/inventory.ts';
import { operators } from '../../../../stand-in/operators.ts';
import { tell } from '../../../../stand-in/people.ts';
import type { Player } from '../../../../stand-in/player.ts';
import { refuse } from '../../../../stand-in/refusal.ts';
import { sells } from '../../../../stand-in/sales.ts';
import { standIn } from '../../../../stand-in/stand-in.ts';
import { leavesTimeToBuy, seasonal } from '../../../../stand-in/time.ts';
import { achieves, tellAchievement } from '../../../albums/achievements/stand-in.ts';
import { TimeChallengeMoved } from '../../time-challenges/api.ts';
import { timeChallenge } from '../../time-challenges/stand-in.ts';
import { boost, earnDashPoints, sharpDasherOf } from '../pass/stand-in.ts';
import { dashesOf } from '../stand-in.ts';
import { SuperDashServer, superDashKey, superDashRewardType } from './server.ts';

operators({ on: ['superDash', 'changeSuperDash'] });

const gift = (id: string, bets: number, gems: number) => bundle(id, (player) => coinsAndGems(player, bets, gems));
const plan = [
  { counts: 'wins', target: 80, spinsLimit: 250, bundleId: gift('super_dash_1', 60, 30), points: 60 },
  { counts: 'spins', target: 300, spinsLimit: 0, bundleId: gift('super_dash_2', 80, 40), points: 80 },
  { counts: 'bigWins', target: 5, spinsLimit: 0, bundleId: gift('super_dash_3', 120, 60), points: 100 },
] as const;
/** For who has played all of them in one week. They go on without end, so they must give back less than the machines keep. */
const further = [
  { counts: 'spins', target: 1000, spinsLimit: 0, bundleId: gift('super_dash_4', 15, 10), points: 60 },
  { counts: 'wins', target: 350, spinsLimit: 0, bundleId: gift('super_dash_5', 15, 10), points: 60 },
] as const;
const planned = (place: number, changes: number) =>
  place - changes < plan.length ? plan[place % plan.length]! : further[place % further.length]!;

/** What the stages of the booster add. */
for (const [stage, gems] of [10, 20, 40].entries()) bundle(701 + stage, [item(SkuId.GEMS, gems)]);

const timing = { days: 7 };
const changesAllowed = 1;

interface Mission extends Goal {
  readonly place: number;
  spins: number;
  spinsLimit: number;
  rewardId: number;
}
function missionAt(place: number, changes = 0): Mission {
  const { counts, target, spinsLimit } = planned(place, changes);
  return { ...goal({ counts, target }), place, spins: 0, spinsLimit, rewardId: 0 };
}
interface Played {
  readonly mission: Mission;
  /** Missions that the player has changed for the next one. They have not played those. */
  readonly changes: number;
}
const planOf = ({ mission, changes }: Played) => planned(mission.place, changes);
/** Pays the points of a mission, and answers what the booster adds to its gift. */
function earnMore(player: Player, played: Played): readonly Item[] {
  earnDashPoints(player, planOf(played).points);
  return bundleOf(player, boost(player)) ?? [];
}
/** A gift that nobody has collected goes to the inbox at the end. */
export const superDashOf = seasonal(
  'superDash',
  timing,
  () => ({ isOpen: false, changes: 0, mission: missionAt(0) }),
  (player, last) => {
    const { rewardId } = last.mission;
    if (!rewardId) return;
    const more = earnMore(player, last);
    if (!sendToInbox(player, rewardId, more)) grant(player, more); // the player is just collecting it
  },
);

const dailyMissions = (player: Player) => {
  const missions = dashesOf.peek(player).missions.filter(({ isPower }) => !isPower);
  return { progress: missions.filter(({ status }) => status === 'FINISHED').length, target: missions.length };
};
/** The missions of one day open it, and it stays open. */
function isOpen(player: Player): boolean {
  if (superDashOf.peek(player).isOpen) return true;
  const isEarned = dashesOf.peek(player).missions.every(({ isPower, status }) => isPower || status === 'FINISHED');
  return isEarned && (superDashOf(player).isOpen = true);
}
const isPlayed = (player: Player) => isOn(player, 'dashes') && isOn(player, 'superDash') && isOpen(player);

const achievementOf = (player: Player) => {
  const { mission, season } = superDashOf(player);
  const { counts, progress, target, spins, spinsLimit, place } = mission;
  return {
    id: `super-dash-${season.id}-${place}`,
    uniqueId: `super-dash-${season.id}-${place}`,
    type: counts,
    description: '',
    progress,
    eventsCount: spins,
    target,
    conditions: (spinsLimit ? { spinsLimit } : {}) as Record<string, number>,
  };
};
achieves((player) => (isPlayed(player) ? [achievementOf(player)] : []));

const isOutOfSpins = ({ spins, spinsLimit }: Mission) => spinsLimit > 0 && spins >= spinsLimit;
const running = (player: Player, superDash: (player: Player) => { readonly mission: Mission }) => {
  if (!isPlayed(player)) return [];
  const { mission } = superDash(player);
  return !isReached(mission) && !isOutOfSpins(mission) ? [mission] : [];
};
pursues(superDashOf, running, (player, [mission]) => {
  if (isReached(mission)) mission.rewardId = holdArenaReward(player, planOf(superDashOf(player)).bundleId, superDashRewardType);
  tellAchievement(player, achievementOf(player));
});
hears(Spun, (player, { kind }) => {
  for (const mission of kind === 'spin' ? running(player, superDashOf) : []) {
    mission.spins++;
    tellAchievement(player, achievementOf(player));
  }
});

hears(ArenaRewardCollected, (player, { rewardId }) => {
  const own = superDashOf(player);
  if (own.mission.rewardId !== rewardId) return;
  grant(player, earnMore(player, own));
  own.mission = missionAt(own.mission.place + 1, own.changes);
  tell(player, TimeChallengeMoved, { key: superDashKey, progress: 0 }, { confirm: false });
});

const extendable = (player: Player) => {
  const { mission } = superDashOf(player);
  return isPlayed(player) && !isReached(mission) && isOutOfSpins(mission) ? mission : undefined;
};
grants(SkuId.SUPER_DASH_EXTRA_SPINS, (player, { amount = 0 }) => {
  const mission = extendable(player);
  if (!mission) return;
  mission.spinsLimit += amount;
  tellAchievement(player, achievementOf(player));
});
sells('EXTEND_SUPER_DASH_CHALLENGE', (player) =>
  extendable(player) && leavesTimeToBuy(superDashOf(player).season)
    ? [{ cost: 25, currency: 'GEMS', items: [item(SkuId.SUPER_DASH_EXTRA_SPINS, 60)] }]
    : [],
);

timeChallenge(superDashKey, (player) => {
  if (!isPlayed(player)) return undefined;
  const { mission, season } = superDashOf(player);
  return {
    betIndex: 0,
    status: mission.rewardId ? 'COLLECT_REWARD' : 'PROGRESS',
    progress: mission.progress,
    target: mission.target,
    expiration: season.endsAt - clock.now(),
    betIndexMachines: [],
    mission: {
      achievementId: achievementOf(player).id,
      rewardId: mission.rewardId ? String(mission.rewardId) : '',
      bundleId: planOf(superDashOf(player)).bundleId,
      assetKeys: [],
    },
  };
});

const stateOf = (player: Player) => {
  if (!isOn(player, 'dashes') || !isOn(player, 'superDash')) return undefined;
  const { changes, season } = superDashOf(player);
  return {
    ttl: season.endsAt - clock.now(),
    conditions: {
      completed: isOpen(player) ? undefined : dailyMissions(player),
      skip: isOn(player, 'changeSuperDash') ? { progress: changes, target: changesAllowed } : undefined,
    },
  };
};
export const superDashStandIn = standIn(SuperDashServer, {
  state: stateOf,
  changeOption(player) {
    const { mission, changes } = superDashOf(player);
    const { counts, target } = planned(mission.place + 1, changes + 1);
    return { type: counts, target, description: '' };
  },
  change(player) {
    const own = superDashOf(player);
    if (!isPlayed(player) || own.changes >= changesAllowed || own.mission.rewardId) refuse(409, 'This super dash cannot be changed.');
    own.mission = missionAt(own.mission.place + 1, ++own.changes);
    return stateOf(player);
  },
  sharpDasher: (player) => (isOn(player, 'dashes') && isOn(player, 'superDash') ? sharpDasherOf(player) : undefined),
});
