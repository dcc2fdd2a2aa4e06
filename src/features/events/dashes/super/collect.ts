import type { Host } from '../../../../runtime/host.ts';
import { achievements } from '../../../albums/achievements/api.ts';
import { challengeDescription } from '../../../progression/challenge-rules/api.ts';
import type { SuperDash } from '../api.ts';
import type { MissionChallenge } from '../challenges/missions.ts';
import { collectDash } from '../collect.ts';
import { sharpDasher } from './booster.ts';
import { superDash } from './super-dash.ts';

async function nextDescription(host: Host): Promise<string | undefined> {
  const next = (await host.get(superDash).refresh())?.challenge?.mission?.achievementId;
  const [known] = next ? await host.ask(achievements([next])) : [];
  return known && challengeDescription(host, known);
}

/** Pays a finished super dash, and shows the next one and how far the booster has come. */
export async function collectSuperDash(host: Host, mission: MissionChallenge): Promise<boolean> {
  const previous = await host.attempt(host.ask(sharpDasher));
  const superDash = async (): Promise<SuperDash> => {
    const [nextDash, current] = await Promise.all([host.attempt(nextDescription(host)), host.attempt(host.get(sharpDasher).refresh())]);
    return { nextDash, boosters: previous && current && { previous, current } };
  };
  return collectDash(host, { ...mission, superDash });
}
