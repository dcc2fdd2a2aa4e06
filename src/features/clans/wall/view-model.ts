import { Observable } from '../../../runtime/observable.ts';
import type { WallMessageModel } from './messages.ts';

/** Each tab shows the messages of some channels, in the order in which the tabs stand. */
export type TabToChannels = ReadonlyMap<string, readonly string[]>;

/** The server tells all members the same of a message; what this player has done about it is known only here. */
function keepingOutcome(now: WallMessageModel, before: WallMessageModel): WallMessageModel {
  const { id } = before;
  if (now.kind === 'bonus' && before.kind === 'bonus')
    return { ...now, id, isCollected: before.isCollected, isCollectFailed: before.isCollectFailed };
  if (now.kind === 'challengeBonus' && before.kind === 'challengeBonus') return { ...now, id, collectState: before.collectState };
  if (now.kind === 'joinRequest' && before.kind === 'joinRequest')
    return { ...now, id, privateClanJoinResult: before.privateClanJoinResult };
  return { ...now, id };
}

/**
 * The messages of each tab by their time, and those of the same moment as they came. While the player reads the newest
 * ones, a tab keeps `most` of them; who reads further up loses none until they return.
 */
export class WallViewModel {
  readonly #lists = new Map<string, Observable<readonly WallMessageModel[]>>();

  constructor(
    private readonly tabToChannels: TabToChannels,
    private readonly most: number,
  ) {}

  get tabs(): readonly string[] {
    return [...this.tabToChannels.keys()];
  }
  channelsIn(tab: string): readonly string[] {
    return this.tabToChannels.get(tab) ?? [];
  }
  /** Of one tab, to be followed. */
  messagesIn(tab: string): Observable<readonly WallMessageModel[]> {
    const list = this.#lists.get(tab) ?? new Observable<readonly WallMessageModel[]>([]);
    this.#lists.set(tab, list);
    return list;
  }
  /** The first tab also shows what no tab names. */
  isChannelInTab(tab: string, channelName: string): boolean {
    const isNamed = this.tabs.some((one) => this.channelsIn(one).includes(channelName));
    return isNamed ? this.channelsIn(tab).includes(channelName) : tab === this.tabs[0];
  }

  /** One that comes again with its id replaces the earlier copy. In `read` the player is at some place further up. */
  addMessages(messages: readonly WallMessageModel[], read?: string): void {
    for (const tab of this.tabs) {
      const own = messages.filter(({ channelName }) => this.isChannelInTab(tab, channelName));
      if (own.length === 0) continue;
      const list = [...this.messagesIn(tab).value];
      for (const message of own) {
        const earlier = list.findIndex(({ messageId }) => messageId === message.messageId);
        const [copy] = earlier < 0 ? [] : list.splice(earlier, 1);
        const after = list.findLastIndex(({ timestampMs }) => timestampMs <= message.timestampMs);
        list.splice(after + 1, 0, copy ? keepingOutcome(message, copy) : message);
      }
      this.messagesIn(tab).value = tab === read ? list : list.slice(-this.most);
    }
  }

  /** Changes one that is still there, such as a bonus that has been collected. */
  replace(id: string, changed: (message: WallMessageModel) => WallMessageModel): void {
    for (const list of this.#lists.values())
      if (list.value.some((one) => one.id === id)) list.value = list.value.map((one) => (one.id === id ? changed(one) : one));
  }
  remove(id: string): void {
    for (const list of this.#lists.values())
      if (list.value.some((one) => one.id === id)) list.value = list.value.filter((one) => one.id !== id);
  }

  /** The player has come back to the newest ones. */
  trim(tab: string): void {
    const list = this.messagesIn(tab);
    if (list.value.length > this.most) list.value = list.value.slice(-this.most);
  }
}
