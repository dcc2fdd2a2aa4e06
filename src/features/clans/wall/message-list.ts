/** The messages of the open tab. Who reads the newest ones stays with them; who reads further up is not moved. */

import { Game } from '../../../engine/game/game.ts';
import type { ListNode } from '../../../engine/input/list.ts';
import type { TextNode } from '../../../engine/text/text-node.ts';
import { copyText } from '../../../framework/app/clipboard.ts';
import { showTip } from '../../../framework/toolkit/tooltip.ts';
import { showBadge } from '../../../framework/views/kit-views.ts';
import { rows } from '../../../framework/views/rows.ts';
import { type Host, IFrames } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { Observable } from '../../../runtime/observable.ts';
import { latest } from '../../../runtime/turns.ts';
import { words } from '../../../runtime/words.ts';
import type { ClanVisit } from '../clans/api.ts';
import { wallActions } from './actions.ts';
import { readNow, sendAcknowledge } from './counters.ts';
import type { WallMessageModel } from './messages.ts';
import { fillRow, type Reader, sceneOf } from './rows.ts';
import { isDraft } from './sending.ts';
import type { WallViewModel } from './view-model.ts';
import type { WallView } from './view.ts';

const log = logger('WallMainPresenter', Category.FEATURE);

/** Frames in which a list measures the rows that come into view. */
const MAX_AUTO_SCROLL_ATTEMPTS = 12;
/** Units: so near to its end the player reads the newest messages. */
const nearEnd = 40;

/** Keeps a list at its end while the player reads there, also when its rows turn out to be longer than thought. */
function autoScroll(host: Host, area: ListNode) {
  const frames = host.get(IFrames);
  const isNearEnd = () => area.scroll >= area.end - nearEnd;
  let isFollowing = true;
  host.on(area.pointTouch, () => void (isFollowing = false));
  for (const rest of [area.pointTouchUp, area.scrollFinished]) host.on<unknown>(rest, () => void (isFollowing = isNearEnd()));
  const scrollToDown = latest(host, async (me) => {
    isFollowing = true;
    for (let attempt = 0; ; attempt++) {
      area.scroll = area.end;
      await me.next(frames);
      if (!isFollowing || (area.scroll >= area.end && area.range.last >= area.count - 1)) return; // the player's finger comes first
      if (attempt < MAX_AUTO_SCROLL_ATTEMPTS) continue;
      return log.warn(`AutoScroll in Chat made = ${attempt} attempts. But MaxAutoScrollAttempts = ${MAX_AUTO_SCROLL_ATTEMPTS}`);
    }
  });
  return { isAtBottom: () => isFollowing, isNearEnd, scrollToDown };
}

async function copyMessage(host: Host, node: TextNode): Promise<void> {
  if (await copyText(host, node.text)) await showTip(host, node, words(host, 'clans_copied'), 1500);
}

interface MessageList {
  /** Scrolls to the newest message. The server hears that the player has seen it. */
  readNewest(): Promise<void>;
  /** Adds what has come, in the order of its time. */
  proceedIncomingMessages(messages: readonly WallMessageModel[]): Promise<void>;
}

export function messageList(
  host: Host,
  view: WallView,
  {
    model,
    tab,
    me,
    visit,
  }: { readonly model: WallViewModel; readonly tab: Observable<string>; readonly me: Reader; readonly visit: ClanVisit },
): MessageList {
  const { area } = view;
  area.scrollBehaviour.resistance = 200;
  const { isAtBottom, isNearEnd, scrollToDown } = autoScroll(host, area);
  const actions = wallActions(host, visit, model);
  const shown = rows(
    host,
    area,
    (message: WallMessageModel) => sceneOf(message, me),
    async (row, message, life) => {
      if (row.action) actions.standsAt(message, row.action);
      if (row.message) life.on(row.message.held, () => copyMessage(life, row.message!));
      const filled = fillRow(life, row, message, me, area);
      if (isAtBottom()) host.start(scrollToDown);
      await filled;
      if (isAtBottom()) host.start(scrollToDown); // the row may have grown
    },
    { keepsFilled: true },
  );
  host.on(shown.tapped, ([button, message]) => actions.run(button, message));

  /** What has come while the player reads further up. */
  const missed = new Observable(0);
  missed.watch(host, (count) => showBadge(view.newMessages, count));

  const acknowledge = latest(host, async (life) => {
    await life.delay(300); // several that come together are one request
    const newest = new Map(model.messagesIn(tab.value).value.map((message) => [message.channelName, message]));
    const sent = [...newest.values()].filter((message) => !isDraft(message));
    await sendAcknowledge(life, visit.clanId, sent);
  });
  const reading = host.get(readNow);
  host.own(() => void (reading.channels = []));
  async function readNewest(): Promise<void> {
    reading.channels = model.channelsIn(tab.value);
    await scrollToDown();
    missed.value = 0;
    await acknowledge();
  }

  const show = () => {
    const messages = model.messagesIn(tab.value).value;
    view.empty.visible = messages.length === 0;
    shown.show(messages);
  };
  for (const one of model.tabs) host.on(model.messagesIn(one).changed, () => tab.value === one && show());
  tab.watch(host, () => {
    show();
    host.start(readNewest);
  });
  host.on(area.scrolled, () => {
    if (missed.value > 0 && isNearEnd()) missed.value = 0;
    view.newMessage.visible = !isNearEnd();
  });
  host.on(area.scrollFinished, () => {
    if (!isAtBottom()) return undefined;
    model.trim(tab.value);
    return readNewest();
  });
  host.on(view.newMessage.tapped, readNewest);
  host.on(host.get(Game).keyboard.covered, () => (isAtBottom() ? scrollToDown() : undefined));

  return {
    readNewest,
    async proceedIncomingMessages(messages) {
      if (messages.length === 0) return;
      const isFollowing = isAtBottom();
      model.addMessages(messages, isFollowing ? undefined : tab.value);
      if (isFollowing) return readNewest();
      missed.value += messages.filter(({ channelName }) => model.isChannelInTab(tab.value, channelName)).length;
      reading.channels = [];
    },
  };
}
