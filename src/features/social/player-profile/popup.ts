/** The profile itself: a popup with a menu, and a page for each entry of it. */

import { Game } from '../../../engine/game/game.ts';
import { fills } from '../../../engine/layout/layout.ts';
import { SceneNode } from '../../../engine/nodes/node.ts';
import { hasFlag } from '../../../framework/feature.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { covered } from '../../../framework/popups/waiting.ts';
import { arenaParts, showBadge } from '../../../framework/views/kit-views.ts';
import { showMoving } from '../../../framework/views/nodes.ts';
import { rows } from '../../../framework/views/rows.ts';
import { button, counted, holder, label, list, sceneView, sprite, states } from '../../../framework/views/view.ts';
import { Lobby } from '../../../lobby/api.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { segments } from '../../../runtime/server/flags.ts';
import { latest } from '../../../runtime/turns.ts';
import { words } from '../../../runtime/words.ts';
import { Profile } from '../profile/api.ts';
import { type PlayerProfilePageType, playerProfilePages, type ProfilePage, profilePages, ProfileSettings } from './api.ts';
import { firstVisitTutorial, showHowToPlay } from './help.ts';
import { homePage } from './home.ts';
import { type CloseRequest, PlayerProfileNavigation } from './navigation.ts';
import { PlayerProfileServer } from './server.ts';
import { stashAssets } from './stash-items.ts';
import { initProfileData } from './state.ts';

const log = logger('PlayerProfilePopupController', Category.FEATURE);

/** Milliseconds that a page needs to make way. */
const outroMs = 160;

const { timer: _, timeLeft: __, ...parts } = arenaParts;
const MenuItem = sceneView('PlayersProfile/Popup/sceneMenuItem.object', {
  open: counted(button('menuBtn')),
  look: states('tabStates', 'on', 'off'),
  icon: sprite('menuIcon'),
  text: label('tabTxt'),
  badge: holder('tabBadge'),
});

type Entry = Omit<ProfilePage, 'type' | 'open'> & { readonly id: PlayerProfilePageType };
const home: Entry = { id: 'HOME', caption: 'profile_home', icon: 'PlayersProfile/home' };

/** A page that the player has seen stays as it is until the profile closes. */
interface OpenPage {
  readonly host: Host;
  readonly node: SceneNode;
}

const ProfilePopup = popup(
  'PlayersProfile/Popup/scene@.object',
  {
    ...parts,
    menu: holder('menuHolder'),
    edit: counted(button('editProfileBtn')),
    homeHolder: states('scrollHomeHolder', 'HomeIntro', 'HomeOutro'),
    homeScroll: list('homeScroll'),
    pages: holder('subFeaturesContainer'),
    loading: holder('pageLoading'),
    failure: holder('failureTxt'),
  },
  async (view, { first }: { first: PlayerProfilePageType }, host) => {
    const navigation = new PlayerProfileNavigation();
    const opened = new Map<PlayerProfilePageType, OpenPage>();
    const contributed = host.get(profilePages);

    view.homeScroll.wheelSensitivity = host.get(ProfileSettings).PLAYER_PROFILE_SETTINGS_WHEEL_SENSITIVITY;
    host.on(view.info.tapped, () => showHowToPlay(host));
    host.on(view.edit.tapped, () => host.ask(Profile.open, { openingMode: 'FORCE_OPEN' }));

    const menu = rows(host, view.menu, MenuItem, (row, entry: Entry, me) => {
      row.text.text = words(me, entry.caption);
      row.icon.shown = me.get(Game).content.picture(entry.icon);
      row.look.state = entry.id === navigation.currentPage ? 'on' : 'off';
      me.on(navigation.pageChanged, (page) => (row.look.state = entry.id === page ? 'on' : 'off'));
      showBadge(row.badge);
      entry.badge?.watch(me, (count) => showBadge(row.badge, count));
    });
    host.on(menu.tapped, ([, { id }]) => navigation.requestChangePage(id));
    contributed.watch(host, (pages) => {
      const entries = pages.map(({ type, ...page }): Entry => ({ ...page, id: type }));
      menu.show(playerProfilePages.flatMap((type) => [home, ...entries].find(({ id }) => id === type) ?? []));
    });

    function showHomeContainer(): void {
      view.homeHolder.visible = true;
      view.edit.visible = hasFlag(host, segments.PROFILE);
      view.pages.visible = false;
      view.homeScroll.spot = { row: 0, out: 0 };
      view.homeHolder.state = 'HomeIntro';
    }
    async function showContainerOutro(me: Host): Promise<void> {
      if (view.homeHolder.visible) {
        view.homeHolder.state = 'HomeOutro';
        await me.delay(outroMs);
      }
      view.homeHolder.visible = view.edit.visible = view.pages.visible = false;
    }

    async function initPageContent(me: Host, page: ProfilePage): Promise<void> {
      const { details } = await me.ask(PlayerProfileServer.details, { page: page.type });
      const own = host.child();
      const node = own.own(Object.assign(new SceneNode(me.get(Game)), { layout: fills }));
      view.pages.add(node);
      opened.set(page.type, { host: own, node });
      const isShown = await page.open(own, node, { details, navigation }).catch((error: unknown) => (own.report(error), false));
      if (isShown || own.ended) return; // the player may have left meanwhile
      opened.delete(page.type);
      own.end();
      throw new Error(`The page ${page.type} of the profile can't be shown.`);
    }

    const navigateTo = latest(host, async (me, type: PlayerProfilePageType, isFirst: boolean) => {
      navigation.changePage(type); // at once, so that the next wish is held against this one
      if (!isFirst) await showContainerOutro(me);
      view.failure.visible = false;
      showMoving(view.loading, false);
      if (type === 'HOME') return showHomeContainer();
      view.homeHolder.visible = view.edit.visible = false;
      view.pages.visible = true;
      for (const [other, { node }] of opened) node.visible = other === type;
      const page = contributed.value.find((one) => one.type === type);
      if (!page || opened.has(type)) return;
      showMoving(view.loading, true);
      try {
        await initPageContent(me, page);
      } catch (error) {
        if (host.ended) log.info('Navigation aborted. Controller has died.');
        if (me.ended) throw error;
        me.report(error);
        view.failure.visible = true;
      }
      if (!me.ended) showMoving(view.loading, false);
    });

    host.on(navigation.pageChangeRequested, (page) => {
      if (page !== navigation.currentPage) return void host.start(() => navigateTo(page, false));
      if (page === 'HOME') showHomeContainer();
    });
    homePage(host, view.homeScroll, navigation);
    host.start(() => navigateTo(first, true));
    if (first === 'HOME') host.start(firstVisitTutorial);
    return host.next(navigation.closeProfileRequested);
  },
);

/** Answers when the player has closed the profile, or has gone to a machine from there. */
export async function openPage(host: Host, wanted: PlayerProfilePageType = 'HOME'): Promise<void> {
  const first = host.get(profilePages).value.some(({ type }) => type === wanted) ? wanted : 'HOME'; // its feature may be switched off
  host.get(stashAssets).flush();
  const model = await covered(host, initProfileData);
  if (!model) return;
  log.debug(`The profile opens at ${first}`);
  const result = await host.show(ProfilePopup, { first });
  const { machineId } = (typeof result === 'object' ? result : {}) as CloseRequest;
  if (machineId !== undefined) await host.ask(Lobby.launch, { machineId });
}
