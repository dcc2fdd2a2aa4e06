import { answeredNow } from '../../../runtime/bus.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { Observable } from '../../../runtime/observable.ts';
import { ClanWall } from '../wall/api.ts';
import { Clans } from './contract.ts';

/** Messages on the clan's wall that the player has not read. The wall counts for itself, and is asked whenever that has changed. */
export const unreadOnWall = perSession((session) => {
  const count = new Observable(0);
  const update = async () => void (count.value = Number((await session.ask(ClanWall.unreadCount)).totalUnreadCount) || 0);
  session.on(ClanWall.unreadCountChanged, update);
  answeredNow(session, ClanWall.unreadCount).watch(session, (isAnswered) => {
    if (isAnswered) session.start(update);
    else count.value = 0;
  });
  return count;
});

/** What waits in the clan, for the dots on the way there. */
export const waitingMessages = perSession((session) => {
  const messages = new Observable(0);
  session.on(Clans.counterChanged, ({ count }) => void (messages.value = count));
  return messages;
});

/** The clan dash has missions that the player has not seen. */
export const hasNewMissions = perSession((session) => {
  const isNew = new Observable(false);
  session.on(Clans.newMissionsBadge, (isThere) => void (isNew.value = isThere));
  return isNew;
});

/** So far only the wall has something that waits. */
export function countMessages(host: Host): void {
  host.get(waitingMessages); // hears the first count, too
  host.get(unreadOnWall).watch(host, (count) => host.publish(Clans.counterChanged, { count }));
}
