import { clock } from '../../../runtime/clock.ts';
import { economy } from '../../../stand-in/economy.ts';
import { isOn, onlyFor } from '../../../stand-in/flags.ts';
import { type Goal, goal, isReached, pursues } from '../../../stand-in/goals.ts';
import { bundle, coinsAndGems, grant } from '../../../stand-in/inventory.ts';
import { tell } from '../../../stand-in/people.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { type Sent, standIn } from '../../../stand-in/stand-in.ts';
import { seasonAt } from '../../../stand-in/time.ts';
import { betIndexFeature, type TimeChallenge, TimeChallengeMoved, TimeChallenges } from './api.ts';
import { RewardsToBonus } from './rewards-to-bonus.ts';

onlyFor('BetIndex', ({ level }) => level >= 10);

type Source = (player: Player) => Sent<TimeChallenge> | undefined;
const sources = new Map<string, Source>();
/** A feature's own: `timeChallenge('super-dash', (player) => …)`. */
export const timeChallenge = (key: string, source: Source): void => void sources.set(key, source);

const key = 'bet-index-missions';
const [rounds, betIndex, machines] = [{ days: 2 }, 2, [1, 7, 11, 297, 361, 454, 573, 585, 664, 698]];

const minBetOf = ({ level }: Player) => economy.bets.filter((one) => one.level <= level)[betIndex]?.bet ?? 0;
const rewardsOf = (player: Player) => coinsAndGems(player, 20, 15);

const rewardBundle = bundle('bet-index-missions', rewardsOf);

const keptOf = keeps('betIndexMissions', () => ({ endsAt: 0, goal: undefined as Goal | undefined }));
/** Everybody gets a new one every two days. */
export function betIndexMissionOf(player: Player, kept = keptOf(player)): Goal {
  const { endsAt } = seasonAt(rounds);
  if (kept.goal && kept.endsAt === endsAt) return kept.goal;
  return Object.assign(keptOf(player), { endsAt, goal: goal({ counts: 'spins', target: 40, machines, minBet: minBetOf(player) }) }).goal;
}

pursues(
  keptOf,
  (player, kept) => (isOn(player, 'BetIndex') ? [betIndexMissionOf(player, kept(player))] : []),
  (player, [mission]) => {
    tell(player, TimeChallengeMoved, { key, progress: mission.progress });
    if (!isReached(mission)) return;
    grant(player, rewardsOf(player));
    tell(player, RewardsToBonus, { feature: betIndexFeature, bundleIds: [rewardBundle] });
  },
);

timeChallenge(key, (player) => {
  if (!isOn(player, 'BetIndex')) return undefined;
  const mission = betIndexMissionOf(player);
  return {
    betIndex,
    status: isReached(mission) ? 'COMPLETED' : 'PROGRESS',
    progress: mission.progress,
    target: mission.target,
    expiration: seasonAt(rounds).endsAt - clock.now(),
    betIndexMachines: machines,
  };
});

export const timeChallengesStandIn = standIn(TimeChallenges, {
  get: (player, asked) => ({ challenge: sources.get(asked.key)?.(player) }),
  getInfo: (player, asked) => (asked.key === key ? { info: { rewards: rewardsOf(player), minBet: minBetOf(player) } } : {}),
});
