import { busy } from '../../../../framework/popups/busy.ts';
import { ArenaRewards } from '../../../../lobby/arena-rewards/api.ts';
import type { Host } from '../../../../runtime/host.ts';
import { achievements } from '../../../albums/achievements/api.ts';
import { challengeDescription } from '../../../progression/challenge-rules/api.ts';
import type { FinishedDash, SuperDash } from '../api.ts';
import type { MissionChallenge } from '../challenges/missions.ts';
import { hasReward } from '../challenges/model.ts';
import { collectDash } from '../collect.ts';
import { sharpDasher } from './booster.ts';
import { superDashRewardType } from './server.ts';
import { missionFrom, superDash } from './super-dash.ts';

async function nextDescription(host: Host): Promise<string | undefined> {
  const next = (await host.get(superDash).refresh())?.challenge?.mission?.achievementId;
  const [known] = next ? await host.ask(achievements([next])) : [];
  return known && challengeDescription(host, known);
}

/** Some servers name the reward only when the mission has been over for a while, or nowhere but among those of the arena. */
async function withReward(host: Host, mission: MissionChallenge): Promise<(MissionChallenge & Pick<FinishedDash, 'rewards'>) | undefined> {
  if (hasReward(mission)) return mission;
  const now = (await host.get(superDash).refresh())?.challenge;
  const newer = now && missionFrom(now);
  if (newer?.status !== 'FINISHED' || hasReward(newer)) return newer;
  const [reward] = (await host.ask(ArenaRewards.getActiveByType, { types: [superDashRewardType] })) ?? [];
  if (!reward) throw new Error('The super dash is finished, and the server names no reward for it');
  return { ...newer, rewardId: reward.rewardId, rewards: reward.rewards };
}

/** Pays a finished super dash, and shows the next one and how far the booster has come. */
export async function collectSuperDash(host: Host, finished: MissionChallenge): Promise<boolean> {
  const found = await busy(host, async (me) => ({
    mission: await withReward(me, finished),
    previous: await me.attempt(me.ask(sharpDasher)),
  }));
  // Collected elsewhere: by now the card says how it stands.
  if (!found?.mission || !hasReward(found.mission)) return false;
  const { mission, previous } = found;
  const superDash = async (): Promise<SuperDash> => {
    const [nextDash, current] = await Promise.all([host.attempt(nextDescription(host)), host.attempt(host.get(sharpDasher).refresh())]);
    return { nextDash, boosters: previous && current && { previous, current } };
  };
  return collectDash(host, { ...mission, superDash });
}
