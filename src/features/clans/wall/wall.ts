/** The clan's wall: what its members say, ask for and win, newest at the end, and a line to write on. */

import { Game } from '../../../engine/game/game.ts';
import type { ListNode } from '../../../engine/input/list.ts';
import type { SceneNode } from '../../../engine/nodes/node.ts';
import { copyText, pasteOnLongTap } from '../../../framework/app/clipboard.ts';
import { stayAboveKeyboard } from '../../../framework/popups/above-keyboard.ts';
import { showTip } from '../../../framework/toolkit/tooltip.ts';
import { showBadge } from '../../../framework/views/kit-views.ts';
import { rows } from '../../../framework/views/rows.ts';
import { build, button, counted, field, holder, label, list, picture, sceneView, states } from '../../../framework/views/view.ts';
import { IGameSession } from '../../../net/session.ts';
import { dynamicAsset } from '../../../runtime/assets/dynamic-assets.ts';
import { clock } from '../../../runtime/clock.ts';
import { type Host, IFrames, perSession, Session } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { sum } from '../../../runtime/numbers.ts';
import { Observable } from '../../../runtime/observable.ts';
import { Refused } from '../../../runtime/server.ts';
import { latest } from '../../../runtime/turns.ts';
import { words } from '../../../runtime/words.ts';
import { type ClanFlowResult, type ClanVisit, showRefusal } from '../clans/api.ts';
import { wallActions } from './actions.ts';
import { ClanWall, type WallTrade, wallTrades } from './api.ts';
import { readNow, sendAcknowledge } from './counters.ts';
import { buildMessages, type TextMessage, wallChannels, type WallMessageModel, WallMessagesModel } from './messages.ts';
import { fillRow, type Reader, sceneOf } from './rows.ts';
import { type GettingWallMessageDto, WallMessageReceived, WallServer } from './server.ts';
import { inAllowedSymbols, WallSettings } from './settings.ts';
import { stickers } from './sticker-names.ts';
import { openTrades, openWallTradeFeature } from './trades.ts';
import { type TabToChannels, WallViewModel } from './view-model.ts';

const log = logger('WallMainPresenter', Category.FEATURE);

const tabToChannels: TabToChannels = new Map<string, readonly string[]>([
  ['ALL', wallChannels],
  ['ASKS', ['TRADE']],
]);

const WallMain = sceneView('Wall/MainVer2/sceneWallMain@.object', {
  root: holder('wall'),
  tabs: holder('wallTabs'),
  area: list('wallArea'),
  empty: holder('nothingSaid'),
  newMessage: counted(button('newMessageBtn')),
  newMessages: holder('newMessageBadge'),
  extras: states('extras', 'closed', 'open'),
  asks: holder('asks'),
  stickers: list('stickers'),
  input: field('inputField'),
  openExtras: counted(button('extrasBtn')),
  send: counted(button('sendBtn')),
});
const Tab = sceneView('Wall/MainVer2/sceneWallTab.object', {
  choose: counted(button('wallTabBtn')),
  look: states('wallTabStates', 'off', 'on'),
  name: label('wallTabTxt'),
  badge: holder('wallTabBadge'),
});
const Sticker = sceneView('Wall/MainVer2/sceneSticker.object', { send: button('stickerBtn'), picture: picture('stickerPicture', 'fit') });
const Ask = sceneView('Wall/MainVer2/sceneAsk.object', { ask: counted(button('askBtn')), name: label('askTxt') });

/** Frames in which a list measures the rows that come into view. */
const MAX_AUTO_SCROLL_ATTEMPTS = 12;
/** Units: so near to its end the player reads the newest messages. */
const nearEnd = 40;

/** What the player has last seen of each wall, to begin with. */
const lastSeen = perSession(() => new Map<string, readonly WallMessageModel[]>());

async function loadMessages(host: Host, wallId: string): Promise<WallMessagesModel> {
  const count = host.get(WallSettings).WALL_DEFAULT_MESSAGES_GETTING_COUNT;
  const answer = await host.attempt(host.ask(WallServer.messages, { wallId, channels: [...wallChannels], count }));
  return answer?.messages ? { wallId, messages: await buildMessages(host, answer.messages) } : WallMessagesModel.WITH_ERROR;
}

/** Keeps a list at its end while the player reads there: also when the rows turn out to be longer than thought. */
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
      if (area.scroll >= area.end && area.range.last >= area.count - 1) return;
      if (attempt < MAX_AUTO_SCROLL_ATTEMPTS) continue;
      return log.warn(`AutoScroll in Chat made = ${attempt} attempts. But MaxAutoScrollAttempts = ${MAX_AUTO_SCROLL_ATTEMPTS}`);
    }
  });
  return { isAtBottom: () => isFollowing, isNearEnd, scrollToDown };
}

export async function wallPage(host: Host, into: SceneNode, visit: ClanVisit): Promise<ClanFlowResult | void> {
  const { clanId: wallId } = visit;
  const view = await build(host, WallMain, into);
  const settings = host.get(WallSettings);
  const me: Reader = {
    id: host.get(IGameSession).userId,
    get isCaptain() {
      return visit.role === 'ADMIN';
    },
  };
  const model = new WallViewModel(tabToChannels, settings.WALL_MAX_MESSAGES_COUNT);
  const tab = new Observable('ALL');

  // --- The list ---
  view.area.scrollBehaviour.resistance = 200;
  const { isAtBottom, isNearEnd, scrollToDown } = autoScroll(host, view.area);
  const missed = new Observable(0);
  const actions = wallActions(host, visit, model);
  const shown = rows(
    host,
    view.area,
    (message: WallMessageModel) => sceneOf(message, me),
    (row, message, life) => {
      if (row.action) actions.standsAt(message, row.action);
      if (row.message) life.on(row.message.held, () => copyMessage(life, row.message!, row.message!.text));
      const filled = fillRow(life, row, message, me, view.area);
      if (isAtBottom()) host.start(scrollToDown);
      return filled;
    },
    { keepsFilled: true },
  );
  host.on(shown.tapped, ([button, message]) => actions.run(button, message));

  const acknowledge = latest(host, async (life) => {
    await life.delay(300); // several that come together are one request
    const newest = new Map(model.messagesIn(tab.value).value.map((message) => [message.channelName, message]));
    await sendAcknowledge(
      life,
      wallId,
      [...newest.values()].filter(({ messageId }) => !isDraft(messageId)),
    );
  });
  const reading = host.get(readNow);
  host.own(() => void (reading.channels = []));
  const readNewest = async () => {
    reading.channels = tabToChannels.get(tab.value)!;
    await scrollToDown();
    missed.value = 0;
    await acknowledge();
  };
  const show = () => {
    const messages = model.messagesIn(tab.value).value;
    view.empty.visible = messages.length === 0;
    shown.show(messages);
  };
  for (const one of tabToChannels.keys()) host.on(model.messagesIn(one).changed, () => tab.value === one && show());
  tab.watch(host, () => {
    show();
    host.start(readNewest);
  });
  host.on(view.area.scrolled, () => {
    if (missed.value > 0 && isNearEnd()) missed.value = 0;
    view.newMessage.visible = !isNearEnd();
  });
  host.on(view.area.scrollFinished, () => {
    if (!isAtBottom()) return undefined;
    model.trim(tab.value);
    return readNewest();
  });
  missed.watch(host, (count) => showBadge(view.newMessages, count));
  host.on(view.newMessage.tapped, readNewest);
  host.on(host.get(Game).keyboard.covered, () => (isAtBottom() ? scrollToDown() : undefined));

  /** Who reads further up is not moved, and sees that something has come. */
  async function proceedIncomingMessages(messages: readonly WallMessageModel[]): Promise<void> {
    if (messages.length === 0) return;
    const isFollowing = isAtBottom();
    model.addMessages(messages, isFollowing ? undefined : tab.value);
    const seen = messages.filter(({ channelName }) => model.isChannelInTab(tab.value, channelName));
    if (isFollowing) await readNewest();
    else missed.value += seen.length;
    if (!isFollowing) reading.channels = [];
  }

  // --- What comes ---
  /** The player's own may be told before their answer is there: they wait for it, so that none stands there twice. */
  const draft = { count: 0, sending: 0, told: [] as GettingWallMessageDto[] };
  const isDraft = (id: string) => id.startsWith('draft ');
  let early: GettingWallMessageDto[] | undefined = [];
  host.on(WallMessageReceived, async ({ wallId: id, message }) => {
    if (id !== wallId) return;
    if (early) return void early.push(message);
    if (draft.sending > 0 && message.user?.userId === me.id) return void draft.told.push(message);
    await proceedIncomingMessages(await buildMessages(host, [message]));
  });

  // --- What the player says ---
  const { input } = view;
  input.maxLength = settings.WALL_MAX_MESSAGE_LENGHT_CHAR;
  stayAboveKeyboard(host, view.root, input);
  pasteOnLongTap(host, input, inAllowedSymbols);
  const follow = () => {
    const allowed = inAllowedSymbols(input.text);
    if (allowed !== input.text) {
      const cursor = inAllowedSymbols(input.text.slice(0, input.cursorPosition)).length;
      input.text = allowed;
      input.cursorPosition = cursor;
    }
    view.send.enabled = input.text.trim() !== '';
  };
  host.on(input.changed, follow);
  follow();

  /** Stands there at once, and belongs to the session: it arrives even if the player leaves the page meanwhile. */
  async function say(said: { readonly text: string; readonly stickerId: string }): Promise<void> {
    const id = `draft ${++draft.count}`;
    const own = { id, messageId: id, channelName: 'CHAT', timestampMs: clock.now(), userModel: { id: me.id, name: '', role: visit.role, avatarUrl: '' } }; // prettier-ignore
    const waiting: WallMessageModel = said.stickerId
      ? { ...own, kind: 'sticker', stickerId: said.stickerId }
      : ({ ...own, kind: 'text', text: said.text, isSending: true } satisfies TextMessage);
    draft.sending++;
    model.addMessages([waiting]);
    host.start(readNewest);
    try {
      const answer = await host.wait(host.get(Session).ask(WallServer.send, { wallId, ...said }));
      model.replace(id, (message) => ({ ...message, messageId: answer.messageId }));
      await proceedIncomingMessages(await buildMessages(host, [answer]));
    } catch (error) {
      model.remove(id);
      if (draft.told.some(({ text, stickerId }) => text === said.text && stickerId === said.stickerId)) return; // it has come all the same
      if (!input.text) input.text = said.text;
      follow();
      if (!(error instanceof Refused)) throw error;
      await showRefusal(host, error.code); // such as that the player is no longer in the clan
    } finally {
      draft.sending--;
      if (draft.sending === 0) host.start(async (life) => proceedIncomingMessages(await buildMessages(life, draft.told.splice(0))));
    }
  }
  const sendText = (isTyping: boolean) => {
    const text = input.text.trim();
    if (!text) return undefined;
    input.text = '';
    follow();
    if (isTyping) input.type();
    return say({ text, stickerId: '' });
  };
  host.on(view.send.tapped, () => sendText(false));
  host.on(input.entered, () => sendText(true));

  // --- Stickers, and what the clan can be asked for ---
  const isOpen = new Observable(false);
  host.on(view.openExtras.tapped, () => void (isOpen.value = !isOpen.value));
  const chosen = rows(host, view.stickers, Sticker, (row, { id }: { id: string }) => void (row.picture.picture = `Wall/Stickers/${id}`));
  isOpen.watch(host, (open) => {
    view.extras.state = open ? 'open' : 'closed';
    if (open) chosen.show(stickers.map((id) => ({ id })));
  });
  host.on(chosen.tapped, ([, { id: stickerId }]) => {
    isOpen.value = false;
    return say({ text: '', stickerId });
  });
  const asks = rows(host, view.asks, Ask, (row, { trade }: { id: string; trade: WallTrade }, life) => {
    row.name.text = words(life, `wall_ask_for_${trade.name}`);
  });
  host.get(wallTrades).watch(host, () => asks.show(openTrades(host).map((trade) => ({ id: trade.feature, trade }))));
  host.on(asks.tapped, ([, { trade }]) => {
    isOpen.value = false;
    return openWallTradeFeature(host, trade.feature);
  });

  // --- Tabs with their counters ---
  const unread = new Observable<ReadonlyMap<string, number>>(new Map());
  const count = (channels: readonly { readonly channel: string; readonly unreadCount: number }[]) =>
    void (unread.value = new Map(channels.map(({ channel, unreadCount }) => [channel, unreadCount])));
  host.on(ClanWall.unreadCountChanged, ({ WallId, ChannelsToCountList }) => WallId === wallId && count(ChannelsToCountList));
  host.start(async (life) => count((await life.ask(ClanWall.unreadCounters, { channels: wallChannels, wallId })).ChannelsToCountList));
  host.start(async (life) => {
    const texts = settings.WALL_MAIN_ASSET_ID ? await life.attempt(life.ask(dynamicAsset(settings.WALL_MAIN_ASSET_ID))) : undefined;
    const tabs = rows(host, view.tabs, Tab, (row, { id }: { id: string }, me) => {
      row.name.text = words(me, texts?.text(id) ?? `wall_tab_${id}`);
      tab.watch(me, (now) => (row.look.state = now === id ? 'on' : 'off'));
      unread.watch(me, (counts) =>
        showBadge(row.badge, tab.value === id ? 0 : sum(tabToChannels.get(id)!.map((one) => counts.get(one) ?? 0))),
      );
    });
    tabs.show([...tabToChannels.keys()].map((id) => ({ id })));
    host.on(tabs.tapped, ([, { id }]) => void (tab.value = id));
  });

  // --- The first messages ---
  const known = host.get(lastSeen).get(wallId);
  host.own(() => void host.get(lastSeen).set(wallId, model.messagesIn('ALL').value.filter(({ messageId }) => !isDraft(messageId)))); // prettier-ignore
  if (known) model.addMessages(known);
  const loaded = await loadMessages(host, wallId);
  if (loaded === WallMessagesModel.WITH_ERROR) return 'ERROR';
  const latecomers: WallMessageModel[] = [];
  while (early.length > 0) latecomers.push(...(await buildMessages(host, early.splice(0))));
  early = undefined;
  const stillThere = new Set([...loaded.messages, ...latecomers].map(({ messageId }) => messageId));
  const oldest = loaded.messages[0]?.timestampMs ?? Infinity;
  for (const { id, messageId, timestampMs } of known ?? []) if (timestampMs >= oldest && !stillThere.has(messageId)) model.remove(id);
  model.addMessages([...loaded.messages, ...latecomers]);
  await readNewest();
}

async function copyMessage(host: Host, node: SceneNode, text: string): Promise<void> {
  if (await copyText(host, text)) await showTip(host, node, words(host, 'clans_copied'), 1500);
}
