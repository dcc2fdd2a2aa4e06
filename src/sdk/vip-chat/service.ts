/*
 * Ties together the chat's frame and a repeated look for unread messages. `initialize` must
 * succeed first: it makes one look and then starts the interval. Opening builds the address, hands
 * it to a frame controller and waits until the chat ends. The two sides meet in `isOpened`: while
 * a chat is shown no look is made, and closing it causes one at once. Failures are logged and
 * wrapped in an error that names the operation, with the reason inside.
 */
import { buildUrl, withoutToken } from '../shared/address.ts';
import { containerFor } from '../shared/elements.ts';
import { getSessionToken } from '../shared/session-token.ts';
import {
  CloseFrameVipChatError,
  InitializeVipChatError,
  OpenFrameVipChatError,
  UpdateUnreadMessagesVipChatError,
  VipChatError,
} from './errors.ts';
import { FrameController } from './frame-controller.ts';
import { Log, logged } from './log.ts';
import { UnreadMessagesState, type VipChatOptions } from './options.ts';
import { ServiceHttpClient, SESSION_TOKEN } from './service-http-client.ts';

/** Pages in plain JavaScript give null when they have none. */
type Parameters = ReadonlyMap<string, unknown> | null;

const POPUP = 'popupId';
const usualPeriod = 60_000;

/** The number of unread messages in an answer, if it tells one. */
function countIn(answer: unknown, isExpected: boolean): number | undefined {
  // `Object` turns null or undefined into an empty object, so such an answer meets the check below
  // instead of a TypeError.
  const { unread } = Object(answer) as { unread?: { messagesCount?: unknown } | null };
  // A missing record is an error only while a number is known; after an answer without one it is
  // accepted.
  if (!unread && isExpected) throw new Error('The answer says nothing of unread messages.');
  const count = unread?.messagesCount ?? undefined;
  // 0 and 3 pass, and null counts as absent; '2', 1.5 and -1 are refused.
  if (count === undefined || (Number.isSafeInteger(count) && Number(count) >= 0)) return count as number | undefined;
  throw new Error('The number of unread messages is no whole number.');
}

/** The VIP chat over the page that makes the service, one at a time, and the number of messages that wait in it. */
export class VipChatService {
  readonly #httpClient: ServiceHttpClient;
  #unreadMessagesState = new UnreadMessagesState();
  #isInitialized = false;
  #timer: ReturnType<typeof setInterval> | undefined;
  #frameController: FrameController | undefined;

  constructor(private readonly vipChatOptions: VipChatOptions) {
    // Without a handler of its own, a service leaves the one set earlier in place.
    if (vipChatOptions.logHandler) Log.handler = vipChatOptions.logHandler;
    this.#httpClient = new ServiceHttpClient(vipChatOptions.hostUrl, vipChatOptions.sessionToken);
  }

  get isOpened(): boolean {
    return this.#frameController?.isOpened ?? false;
  }
  get unreadMessages(): UnreadMessagesState {
    return this.#unreadMessagesState;
  }

  /** Asks for unread messages, and from then on again and again. */
  async initialize(): Promise<void> {
    Log.info('Start initialization.');
    try {
      if (this.#isInitialized) throw new VipChatError('Vip chat is already initialized.');
      await this.#updateUnreadMessagesState();
      this.#runLoop();
      // Set last, so that after a failed first look `initialize` may be called again.
      this.#isInitialized = true;
    } catch (error) {
      throw logged(new InitializeVipChatError(error));
    }
    // Outside the try: an error thrown by the callback is not taken for a failed start, and the
    // service is already usable.
    this.vipChatOptions.onInitialized?.();
    Log.info('Initialization completed successfully.');
  }

  /** Completes when the chat has been closed. */
  open(extraQueryParams?: Parameters, chatContainer?: string | Element): Promise<void> {
    return this.openWithPopId(undefined, extraQueryParams, chatContainer);
  }
  /** The same, on one of the chat's pages. */
  async openWithPopId(popId?: string | null, extraQueryParams?: Parameters, chatContainer?: string | Element): Promise<void> {
    const { chatUrl, sessionToken } = this.vipChatOptions;
    const page = popId ? [[POPUP, popId] as const] : [];
    try {
      this.#needsInitialization();
      if (this.isOpened) throw logged(new VipChatError('Vip chat is already opened.'));
      // In a map the later entry wins, so an extra parameter named 'popupId' replaces the page
      // given by `popId`.
      const url = buildUrl(
        chatUrl,
        new Map<string, unknown>([[SESSION_TOKEN, getSessionToken(sessionToken)], ...page, ...(extraQueryParams ?? [])]),
      );
      Log.info(`Trying to show vip chat. Dialog url: ${withoutToken(url)}`);
      // Must run once the chat no longer counts as opened, or the update would return without
      // asking. Nobody waits for it, so its failure is caught here.
      const afterwards = () => void this.#updateUnreadMessagesState().catch(() => {}); // it has been logged
      this.#frameController = new FrameController(url, containerFor(chatContainer, VipChatError), afterwards, this.vipChatOptions);
      await this.#frameController.openFrame();
      Log.info('Vip chat has been closed.');
    } catch (error) {
      throw logged(new OpenFrameVipChatError(error));
    } finally {
      // Runs for refused attempts too, such as a second `open` while a chat is shown.
      this.vipChatOptions.onChatFrameClosed?.();
    }
  }

  close(): void {
    try {
      this.#needsInitialization();
      if (!this.isOpened) return;
      Log.info('Trying to close vip chat.');
      this.#frameController?.closeFrame();
      Log.info('Vip chat has been successfully closed.');
    } catch (error) {
      throw logged(new CloseFrameVipChatError(error));
    }
  }

  /** Looks for no more unread messages. A chat that is shown stays. */
  dispose(): void {
    this.#needsInitialization();
    // A look already under way still finishes, and the service stays initialized, so chats can be
    // opened afterwards.
    clearInterval(this.#timer);
  }

  #runLoop(): void {
    if (this.#timer !== undefined) throw new VipChatError('It is not possible to run the loop more than once.');
    const { timerPeriod } = this.vipChatOptions;
    // Zero, a negative number or NaN falls back to a minute; an interval of 0 would ask almost
    // without pause.
    this.#timer = setInterval(() => void this.#updateUnreadMessagesByTimer(), timerPeriod > 0 ? timerPeriod : usualPeriod);
  }

  async #updateUnreadMessagesByTimer(): Promise<void> {
    try {
      await this.#updateUnreadMessagesState();
    } catch (error) {
      // Without a handler the error goes on to the page as an unhandled rejection.
      if (!this.vipChatOptions.onUpdateUnreadMessagesByTimerError) throw error;
      this.vipChatOptions.onUpdateUnreadMessagesByTimerError(error as UpdateUnreadMessagesVipChatError);
    }
  }

  async #updateUnreadMessagesState(): Promise<void> {
    if (this.isOpened) return; // the player reads them
    Log.info('Trying to update the number of unread messages.');
    this.vipChatOptions.onUpdateUnreadMessagesStarted?.();
    try {
      const answer = await this.#httpClient.getUnreadMessages();
      const count = countIn(answer, this.#unreadMessagesState.count !== undefined);
      // The state begins with 0, so a first answer of 0 is reported to nobody.
      if (count !== this.#unreadMessagesState.count) {
        // The count is passed even when undefined, since a state made with no argument would have
        // 0.
        this.#unreadMessagesState = new UnreadMessagesState(count);
        // Still inside the try, so an error from this callback makes the update fail, though the
        // new state is kept.
        this.vipChatOptions.onUnreadMessagesStateChanged?.(this.#unreadMessagesState);
      }
    } catch (error) {
      const failure = logged(new UpdateUnreadMessagesVipChatError(error));
      this.vipChatOptions.onUpdateUnreadMessagesEnded?.();
      throw failure;
    }
    this.vipChatOptions.onUpdateUnreadMessagesEnded?.();
    Log.info('The number of unread messages has been successfully updated.');
  }

  #needsInitialization(): void {
    if (!this.#isInitialized) throw logged(new VipChatError('Vip chat must be initialized first.'));
  }
}
