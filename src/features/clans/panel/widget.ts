/** Beside the reels and in the lobby: how far the player's next chest is, until when, and what waits in the clan. */

import { PictureHolder } from '../../../framework/views/pictures.ts';
import { addToShowingQueue } from '../../../framework/widgets/notices.ts';
import { showFeatureWidget, type WidgetState } from '../../../framework/widgets/widget.ts';
import { IGameSession } from '../../../net/session.ts';
import { clock } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { wholePercent } from '../../../runtime/numbers.ts';
import { Observable } from '../../../runtime/observable.ts';
import { words } from '../../../runtime/words.ts';
import {
  clanChests,
  getUserCurrentChest,
  isFinalChest,
  isNextChestAvailable,
  loadClanChestImage,
  refreshClanChests,
  userIn,
  wayToNextChest,
} from '../chests/api.ts';
import {
  type ClanChestCycle,
  Clans,
  isClanWidgetWithMessagesCounter,
  type LeaguePointsMessageModel,
  LeaguePointsReceived,
  waitingMessages,
} from '../clans/api.ts';
import { ClanWall } from '../wall/api.ts';
import { hearPoints } from './held-points.ts';
import { banner } from './theme.ts';

const log = logger('ClanWidgetController', Category.FEATURE);

const defaultChest = 'Clans/Chests/wood';

/** By whether it is the last chest, and whether the clan has earned enough. */
const notices = {
  final: { eligible: 'clan_panel_last_chest', notEligible: 'clan_panel_last_chest_locked' },
  next: { eligible: 'clan_panel_new_chest', notEligible: 'clan_panel_new_chest_locked' },
} as const;

const notify = (host: Host, type: string, key: string) =>
  addToShowingQueue(host, 'CLANS', { content: words(host, key), type, focusWidget: true, isSingle: true });

export function clanWidget(host: Host): void {
  const { userId } = host.get(IGameSession);
  const state = new Observable<WidgetState | false>(false);
  const chest = new Observable(defaultChest);
  const chests = host.get(clanChests);
  let cycle: ClanChestCycle | undefined;
  let held: LeaguePointsMessageModel | undefined;
  let points = 0;
  let messages = 0;

  const show = () => {
    const isShown = cycle && cycle.redeemOffer !== 'BOUGHT' && userIn(cycle, userId);
    if (!cycle || !isShown) return void (state.value = false);
    // A chest that has just been reached stands there full until the server has told of the next one.
    const progress = isNextChestAvailable(cycle, userId, points) ? 1 : wayToNextChest(cycle, points);
    const dot = isClanWidgetWithMessagesCounter(host) ? messages : 0;
    state.value = { progress, counter: `${wholePercent(progress)}%`, until: cycle.cycleEndTimestampUtc, dot };
  };
  const showChest = async () => {
    const assetId = cycle && getUserCurrentChest(cycle, points)?.assetId;
    chest.value = (assetId && (await loadClanChestImage(host, assetId, cycle!.isClanEligible))) || defaultChest;
  };
  chests.watch(host, async (now) => {
    const before = cycle && getUserCurrentChest(cycle, userIn(cycle, userId)?.points ?? 0);
    const isSameCycle = cycle?.cycleId === now?.cycleId && cycle?.clanId === now?.clanId;
    const wasEligible = cycle?.isClanEligible;
    [cycle, held] = [now, undefined];
    const user = now && userIn(now, userId);
    if (now && !user) log.error('UserModel is null');
    points = user?.points ?? 0;
    show();
    await showChest();
    if (!now || !isSameCycle) return;
    if (getUserCurrentChest(now, points)?.assetId !== before?.assetId)
      notify(host, 'ClanChest', notices[isFinalChest(now, points) ? 'final' : 'next'][now.isClanEligible ? 'eligible' : 'notEligible']);
    else if (now.isClanEligible && !wasEligible) notify(host, 'ClanChest', 'clan_panel_eligible');
  });
  host.on(LeaguePointsReceived, (message) => {
    const heard = hearPoints(held, message);
    ({ held } = heard);
    if (heard.points === undefined) return;
    ({ points } = heard);
    show();
  });
  host.get(waitingMessages).watch(host, (count) => {
    messages = count;
    show();
  });
  host.on(ClanWall.canHelp, () => notify(host, 'ClanHelp', 'clan_panel_can_help'));

  const open = async (me: Host) => {
    await me.ask(Clans.openArena, { activationSource: 'ClanWidget', openingSource: 'WIDGET' });
    if ((cycle?.cycleEndTimestampUtc ?? 0) <= clock.now()) await refreshClanChests(host);
  };
  showFeatureWidget(
    host,
    {
      type: 'CLANS',
      title: 'clans_title',
      logo(me, into) {
        const logo = new PictureHolder(me, into, 'fit');
        chest.watch(me, (picture) => (logo.picture = picture));
      },
      theme: banner,
      open,
    },
    state,
  );
  host.start(() => host.ask(clanChests));
}
