/** How many messages wait unread, by channel, and telling the server what the player has seen. */

import { hasFlag } from '../../../framework/feature.ts';
import { type Ask, type Host, perSession } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { sum } from '../../../runtime/numbers.ts';
import { type Outcome, safe } from '../../../runtime/server.ts';
import { segments } from '../../../runtime/server/flags.ts';
import { Clans, getCurrentClanId, refreshUserClanStatuses } from '../clans/api.ts';
import { ClanWall } from './api.ts';
import { wallChannels, type WallMessageModel } from './messages.ts';
import { type WallUnreadMessageDto, WallServer, WallUnreadChanged } from './server.ts';

const log = logger('WallUnreadMessages', Category.FEATURE);

/** The server's counts first, then the requested channels of which it has said nothing. Without an answer there are none. */
export function buildUnread(
  dtos: readonly WallUnreadMessageDto[] | undefined,
  requestedChannels: readonly string[],
): readonly WallUnreadMessageDto[] {
  if (!dtos) {
    log.error('Can not build WallUnreadMessageModels, WallUnreadMessageDtos is null');
    return [];
  }
  const known = dtos.filter(({ channel }) => {
    if (!channel) log.error('Can not build WallUnreadMessageModel, WallUnreadMessageDto.channel IsNullOrEmpty. Skipping');
    return channel !== '';
  });
  const missing = requestedChannels.filter((channel) => !known.some((one) => one.channel === channel));
  for (const channel of missing) log.info(`No channel=${channel} in server response, building with count 0`);
  return [...known, ...missing.map((channel) => ({ channel, unreadCount: 0, isOwnMessagesExcluded: false }))];
}

/** Nothing without an answer. Whoever is refused may have left on another device, so their clan is asked about anew. */
export async function readWall<A, R>(host: Host, method: Ask<A, R>, args: A): Promise<Outcome<R> | undefined> {
  const answer = await host.attempt(safe(method).ask(host, args));
  if (answer?.isSuccess === false) {
    log.info(`The wall was refused with code ${answer.errorCode}`);
    host.start(refreshUserClanStatuses);
  }
  return answer;
}

/** On a wall that the player may not read nothing waits, and nobody asks for it again. */
export async function getUnread(host: Host, wallId: string, channels: readonly string[]): Promise<readonly WallUnreadMessageDto[]> {
  const answer = await readWall(host, WallServer.unread, { wallId, channels: [...channels] });
  return buildUnread(answer?.isSuccess === false ? [] : answer?.data, channels);
}

/** What is known of the player's own wall. The server tells of each change. */
const counters = perSession(() => ({ wallId: '', channels: [] as readonly WallUnreadMessageDto[] }));

/** Channels whose newest messages the player has before their eyes: these never wait. */
export const readNow = perSession(() => ({ channels: [] as readonly string[] }));

/** Without an answer the wall stays unknown, and is asked about again. */
const keep = (host: Host, wallId: string, channels: readonly WallUnreadMessageDto[]) =>
  Object.assign(host.get(counters), { wallId: channels.length > 0 ? wallId : '', channels });

function tell(host: Host, wallId: string, counted: readonly WallUnreadMessageDto[]): void {
  const read = host.get(readNow).channels;
  const channels = counted.map((one) => (read.includes(one.channel) ? { ...one, unreadCount: 0 } : one));
  keep(host, wallId, channels);
  host.publish(ClanWall.unreadCountChanged, { WallId: wallId, ChannelsToCountList: channels });
}

export function followCounters(host: Host): void {
  host.on(WallUnreadChanged, async ({ wallId, channels }) => {
    if (wallId === (await getCurrentClanId(host))) tell(host, wallId, channels);
  });
  host.on(Clans.statusesChanged, async () => {
    const wallId = await getCurrentClanId(host);
    if (wallId !== host.get(counters).wallId) tell(host, wallId, wallId ? await getUnread(host, wallId, wallChannels) : []);
  });
}

/** Not every server tells what others write meanwhile. */
export async function recount(host: Host): Promise<void> {
  const wallId = await getCurrentClanId(host);
  if (wallId && wallId === host.get(counters).wallId) tell(host, wallId, await getUnread(host, wallId, wallChannels));
}

async function allCounters(host: Host, wallId: string): Promise<readonly WallUnreadMessageDto[]> {
  const known = host.get(counters);
  if (known.wallId !== wallId) keep(host, wallId, await getUnread(host, wallId, wallChannels));
  return known.channels;
}
export async function unreadCounters(
  host: Host,
  { wallId, channels }: { readonly wallId: string; readonly channels: readonly string[] },
): Promise<{ ChannelsToCountList: readonly WallUnreadMessageDto[] }> {
  return { ChannelsToCountList: (await allCounters(host, wallId)).filter(({ channel }) => channels.includes(channel)) };
}

export async function totalUnreadCount(host: Host): Promise<{ totalUnreadCount: string }> {
  const wallId = hasFlag(host, segments.CLANS) ? await getCurrentClanId(host) : '';
  if (!wallId) return { totalUnreadCount: '' };
  return { totalUnreadCount: String(sum((await allCounters(host, wallId)).map(({ unreadCount }) => unreadCount))) };
}

/** The player has these before their eyes. */
export async function sendAcknowledge(host: Host, clanId: string, messages: readonly WallMessageModel[]): Promise<void> {
  if (messages.length === 0) return;
  const wholeBody = messages.map(({ messageId, channelName: channel, timestampMs }) => ({ messageId, channel, timestampMs }));
  const seen = new Set([...host.get(readNow).channels, ...messages.map(({ channelName }) => channelName)]);
  const { wallId, channels } = host.get(counters);
  const isNews = channels.some(({ channel, unreadCount }) => seen.has(channel) && unreadCount > 0);
  if (wallId === clanId && isNews)
    tell(
      host,
      wallId,
      channels.map((one) => (seen.has(one.channel) ? { ...one, unreadCount: 0 } : one)),
    );
  await host.attempt(host.ask(safe(WallServer.lastSeen), { clanId, wholeBody }));
}
