/** The way to a clan: a list to search, a clan that the server chooses, or one of the player's own. */

import { pasteOnLongTap } from '../../../framework/app/clipboard.ts';
import { stayAboveKeyboard } from '../../../framework/popups/above-keyboard.ts';
import { GenericErrorPopup } from '../../../framework/popups/generic-error.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { arenaParts } from '../../../framework/views/kit-views.ts';
import { setTrimmedText } from '../../../framework/views/nodes.ts';
import { rows } from '../../../framework/views/rows.ts';
import { button, closes, counted, field, holder, label, list, picture, sceneView, states } from '../../../framework/views/view.ts';
import { clock } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { Observable } from '../../../runtime/observable.ts';
import { logEvent } from '../../../runtime/server.ts';
import { latest } from '../../../runtime/turns.ts';
import { words } from '../../../runtime/words.ts';
import { createOrEditClan } from './create.ts';
import { obstacleOf, quickJoin, takeWayIn, wayIn } from './guest.ts';
import { showQuestions } from './help.ts';
import { openClanNavigationPopup } from './navigation.ts';
import { type ClanFlowResult, ClanIdsPage, ClanListModel, type ClanModel, ownClanOf } from './records.ts';
import { findClansIds, getClanInfoList, getUserClanStatuses, userClanStatuses } from './service.ts';

const log = logger('ClanJoinController', Category.FEATURE);

export type ClanJoinPopupMode = 'SEARCH' | 'QUICK_JOIN';

const ClanItem = sceneView('Clans/JoinVer2/sceneClanItem.object', {
  open: counted(button('clanItemBtn')),
  logo: picture('clanItemLogo', 'fit'),
  name: label('clanItemNameTxt'),
  description: label('clanItemTxt'),
  members: label('clanItemMembersTxt'),
  join: counted(button('joinClanBtn')),
  joinText: label('joinClanTxt'),
  way: states('clanItemWay', 'join', 'ask', 'wait', 'none'),
  obstacle: label('clanItemObstacleTxt'),
});
const looksOfWays: Readonly<Record<string, 'join' | 'ask' | 'wait'>> = { clans_join: 'join', clans_ask: 'ask', clans_cancel: 'wait' };

/** So many rows before its end the next page is asked for. */
const ahead = 4;

interface FoundClans extends ClanListModel {
  /** The answer to a new search, not a further page of it. */
  readonly isNew: boolean;
  readonly hasFailed: boolean;
}

/** Finds clans page by page. A new search leaves the answer of the last one behind. */
function clanSearch(host: Host) {
  const found = new Observable<FoundClans | undefined>(undefined);
  let [wanted, next, isWhole] = ['', 0, false];
  let running: Promise<unknown> | undefined;
  const ask = latest(host, async (me, name: string, from: number) => {
    const page = await findClansIds(me, name, from);
    const answer = page === ClanIdsPage.withError ? ClanListModel.WITH_ERROR : await getClanInfoList(me, page.clansIds);
    if (answer === ClanListModel.WITH_ERROR) {
      if (from > 0) return; // the next scroll asks for this page again
      if (found.value?.clans.length) return void (await me.show(GenericErrorPopup)); // the old list is better than none
    }
    isWhole = page.nextOffset <= from || page.clansIds.length === 0;
    next = page.nextOffset;
    const isNew = from === 0;
    const known = isNew ? [] : (found.value?.clans ?? []);
    // Clans change places between two pages as people come and go.
    const ids = new Set(known.map(({ id }) => id));
    const clans = [...known, ...answer.clans.filter(({ id }) => !ids.has(id))];
    found.value = { clans, isNew, hasFailed: answer === ClanListModel.WITH_ERROR };
  });
  const load = (name: string, from: number) => {
    const mine = ask(name, from).finally(() => running === mine && (running = undefined));
    return (running = mine);
  };
  return {
    found,
    search: (name = wanted) => load((wanted = name), 0),
    more: () => running ?? (isWhole ? undefined : load(wanted, next)),
  };
}

const JoinPopup = popup(
  'Clans/JoinVer2/sceneClansJoin@.object',
  {
    close: counted(closes('closeBtn', 'CLOSED')),
    info: arenaParts.info,
    content: holder('content'),
    text: field('searchField'),
    search: counted(button('searchBtn')),
    cancel: counted(button('cancelSearchBtn')),
    refresh: counted(button('refreshBtn')),
    clans: list('clansScroll'),
    notFoundText: label('notFoundTxt'),
    notFound: states('notFoundClans', 'Default', 'ShowNotFound'),
    quickJoin: counted(button('quickJoinBtn')),
    create: counted(button('createClanBtn')),
  },
  async (view, activationSource: string, host) => {
    const { found, search, more } = clanSearch(host);
    const done = new Observable<ClanFlowResult | undefined>(undefined);
    stayAboveKeyboard(host, view.content, view.text);
    pasteOnLongTap(host, view.text);
    let clanId: string | undefined;
    host.get(userClanStatuses).watch(host, (statuses) => {
      const before = clanId;
      ({ clanId } = ownClanOf(statuses));
      view.create.visible = !clanId;
      if (before !== undefined && clanId && clanId !== before) done.value = 'QUICK_JOINED'; // let in by its leader, or the answer got lost
    });

    const showButtons = () => (view.cancel.visible = view.text.text !== '');
    const start = () => search(view.text.text.trim());
    host.on(view.text.changed, showButtons);
    for (const wish of [view.search.tapped, view.text.entered, view.refresh.tapped]) host.on<unknown>(wish, start);
    host.on(view.cancel.tapped, () => {
      view.text.text = '';
      showButtons();
      return start();
    });
    showButtons();

    const shown = rows(host, view.clans, ClanItem, (row, clan: ClanModel, me) => {
      row.logo.picture = clan.logo.mediumLogoUrl;
      setTrimmedText(row.name, clan.name);
      setTrimmedText(row.description, clan.description, '...', 'word');
      row.members.text = clan.memberCapacity > 0 ? `${clan.memberCount}/${clan.memberCapacity}` : `${clan.memberCount}`;
      const way = clan.joinState === 'JOINED' ? undefined : wayIn(clan);
      row.way.state = looksOfWays[way ?? ''] ?? 'none';
      row.joinText.text = way ? words(me, way) : '';
      row.obstacle.text = way ? '' : words(me, clan.joinState === 'JOINED' ? 'clans_mine' : obstacleOf(clan));
    });
    found.watch(host, (list) => {
      if (!list) return;
      const { clans, isNew, hasFailed } = list;
      shown.show(clans);
      if (isNew) view.clans.spot = { row: 0, out: 0 };
      view.notFoundText.text = words(host, hasFailed ? 'clans_search_failed' : 'clans_notFound');
      view.notFound.state = clans.length === 0 ? 'ShowNotFound' : 'Default';
    });
    host.on(view.clans.ranged, () => (view.clans.range.last >= (found.value?.clans.length ?? 0) - ahead ? more() : undefined));

    host.on(shown.tapped, async ([button, clan]) => {
      const result =
        button === 'open'
          ? await openClanNavigationPopup(host, { clanId: clan.id, openingSource: 'SEARCH', activationSource })
          : await takeWayIn(host, clan);
      if (result === 'REQUESTED_TO_QUICK_JOIN') await joinQuickly();
      else if (result === 'QUICK_JOINED') done.value = result;
      else await search(); // the clan may have changed
    });
    const joinQuickly = async () => {
      const result = await quickJoin(host);
      if (result === 'QUICK_JOINED') done.value = result;
    };
    host.on(view.quickJoin.tapped, joinQuickly);
    host.on(view.create.tapped, async () => {
      if (await createOrEditClan(host)) done.value = 'QUICK_JOINED';
    });
    host.on(view.info.tapped, () => showQuestions(host));
    host.start(start);
    return host.next(done.changed);
  },
);
JoinPopup.example = 'story';

/** Ends with QUICK_JOINED when the player is in a clan, however they have got there. */
export async function openJoin(host: Host, mode: ClanJoinPopupMode, activationSource: string): Promise<ClanFlowResult> {
  log.info(`Clans: join popup in the mode ${mode}`);
  const fields = { mode, activation_source: activationSource };
  const began = clock.now();
  logEvent(host, 'CLAN_JOIN_OPENED', fields);
  const joined = mode === 'QUICK_JOIN' && (await quickJoin(host)) === 'QUICK_JOINED';
  if (!joined) await getUserClanStatuses(host);
  const result = joined ? 'QUICK_JOINED' : ((await host.show(JoinPopup, activationSource)) ?? 'CLOSED');
  logEvent(host, 'CLAN_JOIN_CLOSED', { ...fields, result, duration_ms: clock.now() - began });
  return result;
}
