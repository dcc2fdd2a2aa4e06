/** The clan's tab in the panel beside the reels: the ways into the clan for members, and an invitation for all others. */

import type { SceneNode } from '../../../engine/nodes/node.ts';
import { hasFlag } from '../../../framework/feature.ts';
import { showBadge } from '../../../framework/views/kit-views.ts';
import { rows } from '../../../framework/views/rows.ts';
import { build, button, counted, fetchAssets, holder, label, list, picture, sceneView, states } from '../../../framework/views/view.ts';
import { IGameSession } from '../../../net/session.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { mapped, Observable, stateSwitch } from '../../../runtime/observable.ts';
import { segments } from '../../../runtime/server/flags.ts';
import { latest } from '../../../runtime/turns.ts';
import { words } from '../../../runtime/words.ts';
import { clanChests, getUserCurrentChest, loadClanChestImage, refreshClanChests, userIn } from '../chests/api.ts';
import { clanFeatureEntries, Clans, ownClanOf, refreshUserClanStatuses, userClanStatuses } from '../clans/api.ts';
import { ClanDash } from '../dash/api.ts';
import { ClanWall } from '../wall/api.ts';
import { clanDashMissionsInfo } from './missions.ts';

const activationSource = 'msp_clan_tab';

const entries = ['clan', 'wall', 'dash', 'rewards', 'together', 'help'] as const;
type EntryId = (typeof entries)[number];
type Missions = typeof ClanDash.missionsInfo.fallback;

/** Those that lead somewhere now. */
const openEntries = (host: Host, { missionsCount }: Missions): EntryId[] => {
  const isThere: Partial<Record<EntryId, boolean>> = {
    wall: hasFlag(host, segments.WALL),
    dash: missionsCount > 0,
    together: clanFeatureEntries(host, 'CHALLENGES').some(({ kind }) => kind === 'CHALLENGES'),
  };
  return entries.filter((id) => isThere[id] ?? true);
};

/** Whether the player sees the card of members now. */
export const isMemberCardShown = perSession(() => new Observable(false));

const Card = sceneView('Clans/MSP/sceneClansWidgets@.object', { entries: list('layoutHolder') });
const Entry = sceneView('Clans/Tab/sceneEntry.object', {
  open: counted(button('entryBtn')),
  look: states('entryLook', ...entries),
  chest: picture('entryChest', 'fit'),
  name: label('entryTxt'),
  dot: holder('redDotHolder'),
  done: holder('entryDone'),
});
const NoClan = sceneView('Clans/MSP/sceneNoClansWidget.object', { join: counted(button('callToActionBtn')) });

/** Nothing waits where the text is empty or "0". It may also say "99+". */
const setMessages = (dot: SceneNode, messages: string): void => showBadge(dot, messages === '0' ? '' : messages);

function openEntry(host: Host, id: EntryId): void {
  const page = { dash: 'Missions', rewards: 'ChestRewards', together: 'CHALLENGES', help: 'TUTORIAL' } as const;
  if (id === 'clan') host.publish(Clans.openClan, { activationSource });
  else if (id === 'wall') host.publish(Clans.openWall);
  else host.publish(Clans.openPage, { page: page[id], activationSource });
}

async function memberCard(host: Host, into: SceneNode): Promise<void> {
  await fetchAssets(host, 'clans_tab_card');
  const view = await build(host, Card, into);
  const chest = new Observable('');
  const missions = new Observable<Missions>(ClanDash.missionsInfo.fallback);
  const shown = rows(host, view.entries, Entry, (row, { id }: { id: EntryId }, me) => {
    row.name.text = words(me, `clan_panel_${id}`);
    showBadge(row.dot);
    const { missionsCount, isAllMissionsCompleted } = missions.value;
    row.done.visible = id === 'dash' && isAllMissionsCompleted;
    if (id === 'dash' && !isAllMissionsCompleted) showBadge(row.dot, missionsCount);
    if (id === 'wall') me.start(async (one) => setMessages(row.dot, (await one.ask(ClanWall.unreadCount)).totalUnreadCount));
    if (id === 'wall') me.on(Clans.counterChanged, ({ count }) => setMessages(row.dot, String(count)));
    row.look.state = id;
    if (id === 'rewards') chest.watch(me, (image) => image && (row.chest.picture = image));
  });
  host.on(shown.tapped, ([, { id }]) => openEntry(host, id));
  missions.watch(host, (now) => shown.show(openEntries(host, now).map((id) => ({ id }))));
  const askForMissions = latest(host, async (me) => void (missions.value = await clanDashMissionsInfo(me)));
  for (const source of [ClanDash.missionCompleted, ClanDash.stateUpdated]) host.on<unknown>(source, () => askForMissions());
  host.start(() => askForMissions());
  const isShown = host.get(isMemberCardShown);
  isShown.value = true;
  host.own(() => void (isShown.value = false));

  await refreshClanChests(host);
  const { userId } = host.get(IGameSession);
  host.get(clanChests).watch(host, async (cycle) => {
    const current = cycle && getUserCurrentChest(cycle, userIn(cycle, userId)?.points ?? 0);
    if (current) chest.value = (await loadClanChestImage(host, current.assetId, cycle.isClanEligible)) ?? '';
  });
}

async function guestCard(host: Host, into: SceneNode): Promise<void> {
  const view = await build(host, NoClan, into);
  host.on(view.join.tapped, () => host.ask(Clans.search, { activationSource }));
}

const retryMs = 5000;
export async function clanTab(host: Host, into: SceneNode): Promise<void> {
  const statuses = host.get(userClanStatuses);
  const clanId = mapped(statuses, (now) => ownClanOf(now).clanId);
  stateSwitch(host, clanId, (me, id) => (id ? memberCard(me, into) : guestCard(me, into)));
  // They may have been let in or thrown out meanwhile. Until the server has told for the first time, neither card is right.
  while ((await refreshUserClanStatuses(host)) === 'ERROR' && !statuses.isKnown) await host.delay(retryMs);
}
