/** All ways into the clans, from wherever the player comes. */

import { measure, PerformanceMonitoring } from '../../../framework/app/performance-monitoring.ts';
import { covered } from '../../../framework/popups/waiting.ts';
import { holdInterruptions, interrupt } from '../../../framework/screen/interrupt.ts';
import { IDeepLinks, IDevice } from '../../../net/device.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { segments } from '../../../runtime/server/flags.ts';
import { words } from '../../../runtime/words.ts';
import { parameterIn } from '../../../shell/link.ts';
import { isUnlocked, showLocked, unlockFeatures } from '../../../store/unlock/api.ts';
import { DynamicClient } from '../../updates/dynamic-client/api.ts';
import { isUnsuitableClientVersion } from './config.ts';
import { type ClanJoinPopupMode, openJoin } from './join.ts';
import { clanLobby } from './lobby.ts';
import { loading, openClanNavigationPopup } from './navigation.ts';
import { ownClan } from './own-clan.ts';
import { type ClanLobbyOpeningSource, openVisits } from './pages.ts';
import { type ClanFlowResult, ownClanOf } from './records.ts';
import { refreshUserClanStatuses, userClanStatuses } from './service.ts';

const log = logger('UpdateClientVersionPopupController', Category.FEATURE);

/** Where this version is too old for the clans, or the player's level too low, they are told so instead. */
async function mayEnter(host: Host): Promise<boolean> {
  if (isUnsuitableClientVersion(host)) {
    log.info('Clans: Update client version popup was shown');
    await host.ask(DynamicClient.showUpdateRequired, { featureName: words(host, 'clans_title') });
    return false;
  }
  if (isUnlocked(host, segments.CLANS)) {
    host.get(unlockFeatures).found(segments.CLANS);
    return true;
  }
  await showLocked(host, segments.CLANS, 'clans_title');
  return false;
}

/** No news or offer comes between the popups on the player's way. */
const undisturbed = async (host: Host, flow: (me: Host) => Promise<ClanFlowResult>): Promise<ClanFlowResult> =>
  (await host.run((me) => {
    holdInterruptions(me);
    return flow(me);
  })) ?? 'CLOSED';

interface Entrance {
  readonly activationSource: string;
  readonly openingSource?: ClanLobbyOpeningSource;
  /** The page to begin with. */
  readonly first?: string;
}

/** The player's clan, or the way to one. Whoever joins, leaves or is thrown out goes on from there. */
async function openOwnClan(host: Host, { activationSource, openingSource = 'LOBBY', first = 'MYCLAN' }: Entrance): Promise<ClanFlowResult> {
  const own = await ownClan(host);
  if (!own) return 'ERROR';
  const { clanId } = own;
  const result = clanId
    ? await openClanNavigationPopup(host, { clanId, openingSource, activationSource, first })
    : await openJoin(host, 'SEARCH', activationSource);
  return goOn(host, result, activationSource);
}

async function goOn(host: Host, result: ClanFlowResult, activationSource: string): Promise<ClanFlowResult> {
  const modes: Partial<Record<ClanFlowResult, ClanJoinPopupMode>> = { REQUESTED_TO_FIND: 'SEARCH', REQUESTED_TO_QUICK_JOIN: 'QUICK_JOIN' };
  const mode = modes[result];
  if (mode) return goOn(host, await openJoin(host, mode, activationSource), activationSource);
  if (result !== 'QUICK_JOINED') return result;
  await openOwnClan(host, { activationSource });
  return result;
}

/** Milliseconds until all has come that the lobby itself shows. */
const calm = 3000;

/** Asks for the player's clan while they look round in the lobby, so that their first visit need not wait for it. */
export async function askForClanAhead(host: Host): Promise<void> {
  await host.delay(calm);
  askForClan(host);
}

/** Asks for the clan that we know of. Whether the player is still in it, the server is asked at the same time. */
function askForClan(host: Host): void {
  const statuses = host.get(userClanStatuses);
  const { clanId } = statuses.isKnown ? ownClanOf(statuses.value) : { clanId: '' };
  const lobby = host.get(clanLobby({ clanId }));
  if (clanId && !lobby.isKnown) host.start(() => lobby.ready());
}

export async function openClanArena(host: Host, { activationSource, openingSource }: Entrance): Promise<ClanFlowResult> {
  if (!(await mayEnter(host))) return 'CLOSED';
  const way = openingSource === 'WIDGET' ? loading.fromWidget : loading.fromBottomBar;
  measure(host, PerformanceMonitoring.startTransactionAndSpan, way);
  askForClan(host);
  return undisturbed(host, async (me) => {
    await covered(me, refreshUserClanStatuses); // they may have been let in or thrown out on another device
    return openOwnClan(me, { activationSource, ...(openingSource && { openingSource }) });
  });
}

/** Opens one of its pages, in the clan that is open already if there is one; nothing for who has no clan. */
export async function openClanPage(host: Host, page: string, activationSource: string): Promise<void> {
  const open = host.get(openVisits).value.findLast(({ role }) => role !== 'GUEST');
  if (open) return open.openPage(page);
  await undisturbed(host, async (me) => {
    await covered(me, refreshUserClanStatuses);
    if (!(await ownClan(me))?.clanId || !(await mayEnter(me))) return 'CLOSED';
    return openOwnClan(me, { activationSource, first: page });
  });
}

export async function searchClan(host: Host, { activationSource }: Entrance): Promise<ClanFlowResult> {
  if (!(await mayEnter(host))) return 'CLOSED';
  return undisturbed(host, async (me) => goOn(me, await openJoin(me, 'SEARCH', activationSource), activationSource));
}

/** Who has a clan already is asked whether they want to leave it. */
export async function quickJoinClan(host: Host, { activationSource }: Entrance): Promise<ClanFlowResult> {
  if (!(await mayEnter(host))) return 'CLOSED';
  return undisturbed(host, async (me) => {
    const own = await ownClan(me);
    if (!own) return 'ERROR';
    return own.clanId
      ? openOwnClan(me, { activationSource, openingSource: 'QUICK_JOIN_TO_ANOTHER_CLAN' })
      : goOn(me, await openJoin(me, 'QUICK_JOIN', activationSource), activationSource);
  });
}

/** Somebody's clan, with the way to join it. */
export async function openClanProfile(
  host: Host,
  { clanId }: { readonly clanId: string },
  openingSource: ClanLobbyOpeningSource = 'SEARCH',
): Promise<ClanFlowResult> {
  if (!(await mayEnter(host))) return 'CLOSED';
  return undisturbed(host, async (me) => {
    const result = await openClanNavigationPopup(me, { clanId, openingSource, activationSource: openingSource });
    return goOn(me, result, openingSource);
  });
}

export const joinByLink = (host: Host, { clanId }: { readonly clanId: string }): Promise<ClanFlowResult> =>
  openClanProfile(host, { clanId }, 'LINK');

/** Devices whose first link has been followed: it stays the same for as long as the game runs, also through other logins. */
const followed = new WeakSet<object>();

/** An invitation may have started the game, or come while it runs. */
export async function followInvitations(host: Host): Promise<void> {
  const device = host.get(IDevice);
  const follow = async (link: string) => {
    const clanId = parameterIn(link, 'join_clan_id');
    if (!clanId) return;
    await interrupt(host, { rank: 'reward', isAsked: true }, (me) => {
      if (link === device.link) followed.add(device);
      return joinByLink(me, { clanId });
    });
  };
  host.on(host.get(IDeepLinks), follow);
  if (!followed.has(device)) await follow(device.link ?? '');
}
