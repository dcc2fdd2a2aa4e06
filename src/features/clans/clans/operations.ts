/** What the clans' servers do for the features beside this one. */

import type { Host } from '../../../runtime/host.ts';
import { type Outcome, safe } from '../../../runtime/server.ts';
import {
  CHEST_REWARD_COLLECTION_FALLBACK,
  ClanChallengesServer,
  type ClanChestCycle,
  ClanChestsServer,
  ClansServer2,
  currentCycle,
} from './server.ts';

type ClanJoinDecision = 'ALLOWED' | 'DECLINED';

/** A captain's answer to somebody who asks to join. The outcome tells why it was refused, such as that the clan is full. */
export const sendJoinConfirmation = (host: Host, userId: string, decision: ClanJoinDecision): Promise<Outcome<{}>> =>
  host.ask(safe(decision === 'ALLOWED' ? ClansServer2.confirm : ClansServer2.reject), { userId });

/** The chests of a cycle, and what the members have earned towards them. */
export const getChests = (host: Host, cycleId: string = currentCycle): Promise<ClanChestCycle> =>
  host.ask(ClanChestsServer.cycle, { cycleId });

/** No failure if they have been collected before: `isSuccess` is false then. */
export const collectChestsCycleRewards = (host: Host, cycleId: string): Promise<Outcome<{}>> =>
  host.ask(safe(ClanChestsServer.collect, [CHEST_REWARD_COLLECTION_FALLBACK]), { cycleId });

export const collectChallengeReward = ClanChallengesServer.collect;
