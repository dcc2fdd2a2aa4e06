/** The clan's popup: its card, a bar that leads to the pages, and the page that is open. */

import { Game } from '../../../engine/game/game.ts';
import { fills } from '../../../engine/layout/layout.ts';
import { SceneNode } from '../../../engine/nodes/node.ts';
import { measure, PerformanceMonitoring } from '../../../framework/app/performance-monitoring.ts';
import { GenericErrorPopup } from '../../../framework/popups/generic-error.ts';
import { GenericPopup } from '../../../framework/popups/generic.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { TutorialStage } from '../../../framework/tutorial/stage.ts';
import { showBadge } from '../../../framework/views/kit-views.ts';
import { rows } from '../../../framework/views/rows.ts';
import { button, closes, counted, holder, label, sceneView, sprite, states } from '../../../framework/views/view.ts';
import { clock } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { Observable, type Watchable } from '../../../runtime/observable.ts';
import { logEvent } from '../../../runtime/server.ts';
import { Signal } from '../../../runtime/signal.ts';
import { words } from '../../../runtime/words.ts';
import { clanNavigation, usualNavigation } from './assets.ts';
import { clanCard } from './card.ts';
import { Clans } from './contract.ts';
import { clanLobby } from './lobby.ts';
import { weekRanking } from './members.ts';
import { ownClan } from './own-clan.ts';
import { type ClanPage, clanPages, type ClanVisit, openVisits, visitedClans } from './pages.ts';
import { type ClanFlowResult, ClanModel, ownClanOf } from './records.ts';
import { refusalOf } from './refusals.ts';
import { refreshUserClanStatuses, userClanStatuses } from './service.ts';
import { hasNewMissions, unreadOnWall } from './unread.ts';

const log = logger('ClanNavigationPopupController', Category.FEATURE);

const tabParts = { open: counted(button('tabBtn')), name: label('tabTxt'), icon: sprite('tabIcon'), badge: holder('tabBadge') };
const Tab = sceneView('Clans/Navigation/sceneTab.object', { ...tabParts, look: states('tabStates', 'off', 'on') });
const Mark = sceneView('Clans/Navigation/sceneMark.object', { open: counted(button('markBtn')), icon: sprite('markIcon') });

/** With these the popup has done what it is for. */
const forceCompleteResults: ReadonlySet<ClanFlowResult> = new Set([
  'LEFT',
  'QUICK_JOINED',
  'REQUESTED_TO_FIND',
  'REQUESTED_TO_QUICK_JOIN',
  'CLAN_CHEST_OFFER_BOUGHT',
]);

/** What the player waits for between the tap and the open clan. */
export const loading = {
  fromBottomBar: { transactionName: 'OpenClansFromBottomBar', spanName: 'Clans' },
  fromWidget: { transactionName: 'OpenClansFromWidget', spanName: 'Clans' },
} as const;

type ClanOpening = Pick<ClanVisit, 'clanId' | 'openingSource' | 'activationSource'> & { readonly first?: string };
const fieldsOf = ({ clanId, openingSource, activationSource }: ClanOpening) => ({
  clan_id: clanId,
  opening_source: openingSource,
  activation_source: activationSource,
});

/** What is known already shows meanwhile. Without an answer the popup stays: the next tap on a tab asks again. */
async function loadLobby(host: Host, { lobby, close }: ClanVisit, waiting: SceneNode): Promise<void> {
  // Covers the popup only when there is no earlier lobby to show; while a known one is refreshed,
  // the old data stays in view.
  waiting.visible = !lobby.isKnown;
  try {
    // The answer is compared by identity, because `CLAN_NOT_FOUND` has the same empty fields as
    // `EMPTY` and `WITH_ERROR`. Only this one closes the popup, and only after the player has been
    // shown why.
    const { clanModel } = await host.wait(lobby.isKnown ? lobby.refresh() : lobby.ready());
    if (clanModel !== ClanModel.CLAN_NOT_FOUND) return;
    await host.show(GenericPopup, refusalOf(host, 'CLAN_IS_GONE'));
    close('CLOSED');
  } catch (error) {
    // A host that has ended can show nothing more, so its error is passed on and not taken for a
    // failed request.
    if (host.ended) throw error;
    log.error('ClanLobbyContentController. Can not get a clan lobby model. Error: ', error);
    await host.show(GenericErrorPopup);
  } finally {
    waiting.visible = false;
  }
}

const NavigationPopup = popup(
  'Clans/Navigation/sceneClansNavigation@.object',
  {
    root: holder('clanNavigation'),
    card: holder('clanCard'),
    tabs: holder('clanTabs'),
    marks: holder('clanMarks'),
    pages: holder('clanPages'),
    week: holder('clanWeek'),
    wait: holder('clanWait'),
    tabRoom: holder('tabRoom'),
    close: counted(closes('closeBtn', 'CLOSED')),
  },
  async (view, { first = 'MYCLAN', ...opening }: ClanOpening, host) => {
    const { clanId } = opening;
    // Reads the statuses anew at each call, so a change of role counts at once. A member of clan A
    // who looks at clan B is a 'GUEST' here, as is somebody without a clan.
    const roleNow = () => {
      const own = ownClanOf(host.get(userClanStatuses).value);
      return own.clanId === clanId ? own.userRole : 'GUEST';
    };
    logEvent(host, 'CLAN_ARENA_OPENED', { ...fieldsOf(opening), user_role: roleNow() });
    // Both are stopped, whichever way the player came; `openClanArena` starts one of them at most.
    for (const { transactionName } of Object.values(loading)) measure(host, PerformanceMonitoring.stopTransaction, { transactionName });
    const closed = new Signal<ClanFlowResult>();
    const current = new Observable('');
    // Settled once, at the opening, whereas `roleNow()` may change later. `leadOn` needs both: a
    // member at the opening who is a 'GUEST' now has lost their place meanwhile.
    const isGuest = roleNow() === 'GUEST';
    if (!isGuest) host.get(visitedClans).add(clanId);
    const known = () => host.get(clanPages).value.filter(({ forGuests }) => forGuests || !isGuest);

    // Decides what follows when a page or an act has answered. Nothing, or a result not named here
    // such as 'PROFILE_CHANGED', leaves all as it is; those of `forceCompleteResults` close the
    // popup with that same result; 'ERROR' and 'BACK_TO_PREVIOUS_SCREEN' lead to MYCLAN.
    async function leadOn(me: Host, result: ClanFlowResult | void): Promise<void> {
      if (!result) return;
      if (forceCompleteResults.has(result)) return closed.emit(result);
      if (result !== 'ERROR' && result !== 'BACK_TO_PREVIOUS_SCREEN') return;
      if (result === 'ERROR' && !isGuest) {
        // A member's page may have failed because they are no longer in the clan. The statuses
        // must be fetched before `roleNow()` is asked, or it would answer from the old ones.
        await refreshUserClanStatuses(me);
        if (roleNow() === 'GUEST') return; // the card tells them that they are out
      }
      if (result === 'ERROR') await me.show(GenericErrorPopup);
      // On MYCLAN itself `openPage` would change no page, yet could ask for the lobby once more.
      if (current.value !== 'MYCLAN') visit.openPage('MYCLAN');
    }
    /** A page that fails is no reason to leave the clan. */
    async function run(me: Host, work: Promise<ClanFlowResult | void>): Promise<void> {
      // A failure becomes the answer 'ERROR', so it takes the same way through `leadOn` as a page
      // that answers so itself. If the host has ended, the error goes on to the caller.
      const result = await me.wait(work).catch((error: unknown): ClanFlowResult => {
        if (me.ended) throw error;
        log.error('Clans navigation popup: InitContent result is with error.', error);
        return 'ERROR';
      });
      // Runs on the popup's host, not on `me`: `leadOn` may open MYCLAN, and that ends the host of
      // the page which has just answered.
      host.start((next) => leadOn(next, result));
    }
    let slot: Host | undefined;
    function showPage(page: ClanPage): void {
      // The page before ends first, so no two pages have a living host at once.
      slot?.end();
      const me = (slot = host.child());
      // Set before the page's own code runs, so that whatever it answers is judged against the
      // right page.
      current.value = page.id;
      const node = me.own(Object.assign(new SceneNode(me.get(Game)), { layout: fills }));
      view.pages.add(node);
      // A page without `act` must have `open`. Nobody awaits the page, so what `run` throws is
      // reported here.
      run(me, page.open!(me, node, visit)).catch((error: unknown) => me.report(error));
    }

    const visit: ClanVisit = {
      ...opening,
      get role() {
        return roleNow();
      },
      lobby: host.get(clanLobby({ clanId })),
      async highlight(me, node) {
        const stage = new TutorialStage(me, view.root);
        await Promise.all([stage.fade(me, 0.7), stage.highlight(me, node)]);
      },
      // The first call asks for no lobby, since the popup starts that load itself. Later ones do:
      // a member who goes from MYCLAN to WALL has the lobby refreshed while the page changes.
      // Guests ask again only as long as no lobby is known.
      openPage(id) {
        // A member may have left on another device.
        if (current.value && !(isGuest && visit.lobby.isKnown)) host.start((me) => loadLobby(me, visit, view.wait));
        // An unknown id, or a page closed to guests, falls back to MYCLAN. That page must
        // therefore be registered, and be `forGuests` wherever a guest can open the popup.
        const page = known().find((one) => one.id === id) ?? known().find((one) => one.id === 'MYCLAN')!;
        if (page.act) {
          if (!current.value) visit.openPage('MYCLAN'); // it happens above a page
          // It has a host apart from the page's, so changing the page does not end it.
          host.start((me) => run(me, page.act!(me, visit)));
        } else if (page.id !== current.value) showPage(page);
      },
      close: (result) => closed.emit(result),
    };

    // Lives shorter than the popup's host. It ends as soon as closing begins, so that
    // `openClanPage` no longer finds this visit and sends the player to a popup that is going
    // away.
    const isOpen = host.child();
    host.get(openVisits).add(isOpen, visit);
    for (const leaving of [view.close.tapped, closed]) host.on<unknown>(leaving, () => isOpen.end()); // it is still seen for a moment

    // For pages that bring no badge of their own; one given with the page takes precedence.
    const badges: Readonly<Record<string, Watchable<number | boolean>>> = {
      WALL: host.get(unreadOnWall),
      Rewards: host.get(hasNewMissions),
    };
    if (!isGuest) host.publish(Clans.checkMissionsBadge);
    const tabs = rows(host, view.tabs, Tab, (tab, { id, caption, icon, badge = badges[id] }: ClanPage, me) => {
      tab.name.text = words(me, caption);
      tab.icon.shown = me.get(Game).content.picture(icon);
      current.watch(me, (now) => (tab.look.state = now === id ? 'on' : 'off'));
      showBadge(tab.badge);
      badge?.watch(me, (count) => showBadge(tab.badge, count));
    });
    const marks = rows(host, view.marks, Mark, (mark, { icon }: ClanPage, me) => {
      mark.icon.shown = me.get(Game).content.picture(icon);
    });
    for (const bar of [tabs, marks]) host.on(bar.tapped, ([, { id }]) => visit.openPage(id));

    // The bar stays empty until the server's entries have come, while the first page opens without
    // waiting for them.
    const showBar = async () => {
      const named = await host.ask(clanNavigation);
      const listed = named.length > 0 ? named : usualNavigation;
      const entryOf = ({ id }: ClanPage) => listed.find(({ type }) => type === id);
      /** Pages of other features stand between the server's entries, whatever numbers those have. */
      const placeOf = (page: ClanPage) => {
        const at = listed.findIndex(({ type }) => type === page.id);
        // With MYCLAN at 0 and WALL at 1 in the bar, a page of position 0.5 stands between them.
        // One that is neither named nor has a position gets -1 and is left out.
        return at >= 0 ? at : (page.position ?? -1);
      };
      host.get(clanPages).watch(host, () => {
        // Sorted and renamed as copies, so the registered pages keep their own captions. The
        // server's name replaces a caption only if it isn't empty.
        const shown = known()
          .filter((page) => placeOf(page) >= 0)
          .sort((a, b) => placeOf(a) - placeOf(b))
          .map((page) => ({ ...page, caption: entryOf(page)?.name || page.caption }));
        const entries = shown.filter(({ isMark }) => !isMark);
        // A single tab would lead nowhere else, so the bar appears from two on. Marks don't count
        // towards that and show in either case.
        view.tabRoom.hidden = entries.length > 1;
        tabs.show(entries.length > 1 ? entries : []);
        marks.show(shown.filter(({ isMark }) => isMark));
      });
    };
    // Must start here, because `openPage` leaves the lobby alone as long as no page is open.
    host.start((me) => loadLobby(me, visit, view.wait));
    // Each part loads by itself: if one fails it is logged, and the others and the open page go
    // on.
    for (const part of [showBar(), clanCard(host, view.card, visit), weekRanking(host, view.week, visit)])
      part.catch((error: unknown) => {
        if (!host.ended) log.error('Error in loadRealContentAndReplaceInBackground: ', error);
      });
    visit.openPage(first);
    return host.next(closed);
  },
  { showing: 'snapshotBack' },
);

/** Any clan; what the player can do there follows from their role in it. */
export async function openClanNavigationPopup(host: Host, opening: ClanOpening): Promise<ClanFlowResult> {
  // `ownClan` has told the player of the failure already. Waiting for it also means that the
  // statuses have been asked for before the popup reads the role from them.
  if (!(await ownClan(host))) return 'ERROR';
  const began = clock.now();
  const result = (await host.show(NavigationPopup, opening)) ?? 'CLOSED';
  // The time counts from the showing of the popup, without the wait for the statuses: begun at
  // 1000 and closed at 6500 gives 5500.
  logEvent(host, 'CLAN_ARENA_CLOSED', { ...fieldsOf(opening), result, duration_ms: clock.now() - began });
  return result;
}
