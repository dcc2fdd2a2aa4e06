/** What the party makes of the player's bets. */

import { ChipsServer } from '../../../bonus/chips/api.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { Observable } from '../../../runtime/observable.ts';
import { lenient, num, reader } from '../../../runtime/record.ts';
import { playerGrew } from '../../../runtime/wallet.ts';
import { party } from './party.ts';
import { type BetRangeRecord, MEGA_PODS_AVERAGE_BET_KEY, PartyServer } from './server.ts';

const log = logger('MwpService', Category.FEATURE);

/** Pods are worth so much; 0 until it is known. */
export const averageFeatureBet = perSession(() => new Observable(0));

const readBet = reader(lenient(num));

export async function getAverageBet(host: Host, force = false): Promise<number> {
  const [held, now] = [host.get(averageFeatureBet), host.get(party)];
  if (held.value !== 0 && !force) {
    log.info(`Returning cached average bet: ${held.value}`);
    return held.value;
  }
  const told = now.isKnown ? now.value?.featureBet : undefined;
  if (told) return (held.value = told); // 0 is none
  try {
    const raw = await host.ask(ChipsServer.getRawDataByNativeName, { names: [MEGA_PODS_AVERAGE_BET_KEY], machineId: undefined });
    held.value = readBet(raw?.data?.[MEGA_PODS_AVERAGE_BET_KEY]) ?? held.value;
  } catch (error) {
    if (host.ended) throw error;
    log.error('Failed to load average bet from chips service', error);
  }
  return held.value;
}

/** Pods that the same bet can win. */
interface BetGroup {
  readonly betAmount: number;
  readonly bets: readonly BetRangeRecord[];
}
/** One group for each amount, in the order in which they first come. */
export function groupsOf(ranges: readonly BetRangeRecord[]): BetGroup[] {
  const groups = new Map<number, BetRangeRecord[]>();
  for (const range of ranges) groups.set(range.betAmount, [...(groups.get(range.betAmount) ?? []), range]);
  return [...groups].map(([betAmount, bets]) => ({ betAmount, bets }));
}

const lastRanges = perSession((session) => {
  const last = { machineId: 0, expiration: 0, ranges: [] as readonly BetRangeRecord[] };
  session.on(session.get(playerGrew), () => void (last.machineId = 0)); // pods are won by higher bets then
  return last;
});
/** None where the machine doesn't take part. They are kept until the player opens another machine or grows, or the season ends. */
export async function betRanges(host: Host, machineId: number): Promise<readonly BetRangeRecord[]> {
  const [last, now] = [host.get(lastRanges), host.get(party)];
  const expiration = (now.isKnown && now.value?.expiration) || 0;
  if (last.machineId !== machineId || last.expiration !== expiration)
    Object.assign(last, { ...(await host.ask(PartyServer.betRanges, { machineId })), machineId, expiration });
  return last.ranges;
}
