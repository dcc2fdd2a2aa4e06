/** The clan's wall: what its members say, ask for and win, newest at the end, and a line to write on. */

import type { SceneNode } from '../../../engine/nodes/node.ts';
import { build } from '../../../framework/views/view.ts';
import { IGameSession } from '../../../net/session.ts';
import { isServed } from '../../../runtime/bus.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { Observable } from '../../../runtime/observable.ts';
import { isSameData } from '../../../runtime/same-data.ts';
import { after, Signal } from '../../../runtime/signal.ts';
import { inTurn } from '../../../runtime/turns.ts';
import { InApps } from '../../shared/in-app-messages/api.ts';
import type { ClanFlowResult, ClanVisit } from '../clans/api.ts';
import { composer } from './composer.ts';
import { readWall } from './counters.ts';
import { messageList } from './message-list.ts';
import { buildMessages, wallChannels, type WallMessageModel } from './messages.ts';
import type { Reader } from './rows.ts';
import { isDraft, sender } from './sending.ts';
import { type GettingWallMessageDto, WallMessageReceived, WallServer } from './server.ts';
import { WallSettings } from './settings.ts';
import { wallTabs } from './tabs.ts';
import { type TabToChannels, WallViewModel } from './view-model.ts';
import { WallMain } from './view.ts';

const tabToChannels: TabToChannels = new Map<string, readonly string[]>([
  ['ALL', wallChannels],
  ['ASKS', ['TRADE']],
]);

/** What the player has last seen of each wall, to begin with. */
const lastSeen = perSession(() => new Map<string, readonly WallMessageModel[]>());

async function newestMessages(host: Host, wallId: string): Promise<readonly GettingWallMessageDto[] | undefined> {
  const count = host.get(WallSettings).WALL_DEFAULT_MESSAGES_GETTING_COUNT;
  const answer = await readWall(host, WallServer.messages, { wallId, channels: [...wallChannels], count });
  return answer?.isSuccess ? (answer.data.messages ?? []) : undefined;
}

/** Milliseconds without a message, after which the wall is asked whether there are any. */
const silenceMs = 10_000;

export async function wallPage(host: Host, into: SceneNode, visit: ClanVisit): Promise<ClanFlowResult | void> {
  const { clanId: wallId } = visit;
  const { userId } = host.get(IGameSession);
  const me: Reader = {
    id: userId,
    get isCaptain() {
      return visit.role === 'ADMIN';
    },
  };
  const view = await build(host, WallMain, into);
  const model = new WallViewModel(tabToChannels, host.get(WallSettings).WALL_MAX_MESSAGES_COUNT);
  const tab = new Observable(model.tabs[0]!);
  const list = messageList(host, view, { model, tab, me, visit });

  /** One after the other: what follows a message, such as that a wish is granted, must not be overtaken by it. */
  const receive = inTurn(host, async (life, messages: readonly GettingWallMessageDto[]) =>
    list.proceedIncomingMessages(await buildMessages(life, messages)),
  );
  const sending = sender(host, { visit, userId, model, readNewest: list.readNewest, receive });
  const last = new Map<string, GettingWallMessageDto>();
  /** Those that are new, or have changed. */
  const newsAmong = (messages: readonly GettingWallMessageDto[]) =>
    messages.filter((message) => {
      if (sending.holds(message) || isSameData(message, last.get(message.messageId))) return false;
      last.set(message.messageId, message);
      return true;
    });
  let early: GettingWallMessageDto[] | undefined = [];
  const heard = new Signal();
  host.on(WallMessageReceived, ({ wallId: id, message }) => {
    if (id !== wallId) return undefined;
    heard.emit();
    const news = newsAmong([message]);
    return early ? void early.push(...news) : receive(news);
  });
  /** Not every server tells what others write. */
  const listen = async (life: Host) => {
    for (;;) {
      const [what] = await life.choice({ heard, silent: after(silenceMs) });
      if (what === 'silent') await life.attempt(receive(newsAmong((await newestMessages(life, wallId)) ?? [])));
    }
  };
  composer(host, view, sending);
  host.start(() => wallTabs(host, view, model, tab, wallId));

  const all = model.messagesIn(model.tabs[0]!);
  const known = host.get(lastSeen).get(wallId) ?? [];
  host.own(
    () =>
      void host.get(lastSeen).set(
        wallId,
        all.value.filter((message) => !isDraft(message)),
      ),
  );
  model.addMessages(known);
  const loaded = await newestMessages(host, wallId);
  if (!loaded) return 'ERROR';
  model.addMessages(await buildMessages(host, newsAmong(loaded)));
  const latecomers = early;
  early = undefined;
  await receive(latecomers);
  await list.readNewest();
  host.start(listen);
  if (isServed(host, InApps.trigger)) host.start((me) => me.ask(InApps.trigger, { trigger: 'CLAN_WALL', isHere: true }));
}
