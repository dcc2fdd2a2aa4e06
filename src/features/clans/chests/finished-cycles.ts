/** Which cycles are over and have brought the player something. Some servers tell of them, others only answer who asks. */

import { IGameSession } from '../../../net/session.ts';
import { clock } from '../../../runtime/clock.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { insistOn } from '../../../runtime/insist.ts';
import { stateSwitch } from '../../../runtime/observable.ts';
import { flag, list, moment, must, text } from '../../../runtime/record.ts';
import { saved } from '../../../runtime/settings.ts';
import { Signal } from '../../../runtime/signal.ts';
import { ClanChestsFinish, getChests } from '../clans/api.ts';
import { finishOf } from './model.ts';
import { clanChests } from './state.ts';

const Cycles = saved({
  /** Those whose rewards wait, the newest first. The server may tell of each only once, so they are kept until they are collected. */
  ClanChestsFinished: list(ClanChestsFinish),
  /** Those that the game has seen run, the newest first. */
  ClanChestsSeen: list({ cycleId: must(text), endsAt: moment, isCollected: flag }),
});
/** A server that doesn't answer for past cycles is not asked for all of them for ever. */
const mostSeen = 3;

export const cycleNoted = perSession(() => new Signal());
const noted = perSession(() => new Set<string>());

export const finishedCycles = (host: Host): readonly ClanChestsFinish[] => host.get(Cycles).ClanChestsFinished;

export function noteFinishedCycle(host: Host, finish: ClanChestsFinish): void {
  const cycles = host.get(Cycles);
  const { rewardId } = finish;
  const isCollected = cycles.ClanChestsSeen.some((one) => one.cycleId === rewardId && one.isCollected);
  if (isCollected || cycles.ClanChestsFinished.some((one) => one.rewardId === rewardId)) return;
  cycles.ClanChestsFinished = [finish, ...cycles.ClanChestsFinished];
  host.get(noted).add(rewardId);
  host.get(cycleNoted).emit();
}

/** The player is done with it. One that was not collected may be offered again. */
export function forgetFinishedCycle(host: Host, id: string, { isCollected }: { readonly isCollected: boolean }): void {
  const cycles = host.get(Cycles);
  cycles.ClanChestsFinished = cycles.ClanChestsFinished.filter(({ rewardId }) => rewardId !== id);
  if (isCollected) cycles.ClanChestsSeen = cycles.ClanChestsSeen.map((one) => (one.cycleId === id ? { ...one, isCollected } : one));
}

/** Asks for each cycle once it is over. What the server then refuses to pay is offered again after the next login. */
export function followCycles(host: Host): void {
  const { userId } = host.get(IGameSession);
  const cycles = host.get(Cycles);
  const askForEnded = async (me: Host) => {
    for (const { cycleId, endsAt, isCollected } of cycles.ClanChestsSeen) {
      if (isCollected || endsAt > clock.now() || me.get(noted).has(cycleId)) continue;
      const cycle = await insistOn(me, getChests(me, cycleId));
      if (cycle?.cycleId !== cycleId) continue;
      const finish = finishOf(cycle, userId);
      if (finish) noteFinishedCycle(me, finish);
      else cycles.ClanChestsSeen = cycles.ClanChestsSeen.filter((one) => one.cycleId !== cycleId);
    }
  };
  stateSwitch(host, host.get(clanChests), async (me, now) => {
    if (now?.cycleId && now.cycleEndTimestampUtc > clock.now()) {
      const one = { cycleId: now.cycleId, endsAt: now.cycleEndTimestampUtc, isCollected: false };
      const others = cycles.ClanChestsSeen.filter(({ cycleId }) => cycleId !== one.cycleId);
      cycles.ClanChestsSeen = [one, ...others].slice(0, mostSeen);
    }
    await askForEnded(me);
  });
  host.start(() => host.ask(clanChests));
}
