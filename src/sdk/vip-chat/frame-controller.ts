import { webOrigin } from '../shared/address.ts';
import { isInFrame, type RemotePage } from '../shared/frame-messages.ts';
import { hiddenFrame, showFrame } from '../shared/frame.ts';
import { ClientAppVipChatError, VipChatError } from './errors.ts';
import { Log } from './log.ts';
import type { TemplateOptions } from './options.ts';
import { buildViews } from './views.ts';

/** What the chat says; both may stand in one message. */
interface VipChatFrameMessage {
  readonly action?: 'HIDE_CLOSE_BUTTON';
  readonly exitCode?: 'USER_CANCELED' | 'NOT_AVAILABLE';
}

/**
 * The chat in its frame, for one opening.
 *
 *   built ──openFrame──▶ loading ──HIDE_CLOSE_BUTTON──▶ ready ──USER_CANCELED, closeFrame──▶ closed
 *                           └──frame error, or 30 s without that──▶ failed ◀──NOT_AVAILABLE──┘
 */
export class FrameController {
  readonly #views: ReturnType<typeof buildViews>;
  readonly #page: RemotePage;
  readonly #closed = new AbortController();
  #stopWaiting = () => {};
  #settle: (failure?: ClientAppVipChatError) => void = () => {};

  constructor(
    url: string,
    private readonly chatContainer: Element,
    private readonly onFrameClosed: () => void,
    templateOptions: TemplateOptions,
  ) {
    const origin = webOrigin(url);
    if (!origin) throw new VipChatError('The address of the chat is no web address.');
    this.#page = { frame: hiddenFrame(url), origin };
    this.#views = buildViews(templateOptions);
  }

  get isOpened(): boolean {
    return this.chatContainer.contains(this.#views.frameContainer);
  }

  /** Completes when the chat has been closed. */
  openFrame(): Promise<void> {
    const { frameContainer: cover, iframeContainer: window, closeButton } = this.#views;
    return new Promise((complete, fail) => {
      this.#settle = (failure) => (failure ? fail(failure) : complete());
      const failed = (error: unknown) => {
        Log.debug('Received the error from iframe', error);
        this.#end(new ClientAppVipChatError('Iframe error when loading chat.', error));
      };
      const events = { failed, heard: (event: MessageEvent) => this.#receive(event), closed: () => this.closeFrame() };
      this.#stopWaiting = showFrame(this.chatContainer, this.#page.frame, { cover, window, closeButton }, events, this.#closed.signal);
    });
  }

  closeFrame(): void {
    this.#end();
  }

  #end(failure?: ClientAppVipChatError): void {
    if (this.#closed.signal.aborted) return;
    this.#closed.abort();

    this.onFrameClosed();
    this.#settle(failure);
  }

  #receive(event: MessageEvent<unknown>): void {
    // The chat may speak from a frame inside its page.
    if (event.origin !== this.#page.origin || !isInFrame(this.#page.frame, event.source)) return;
    Log.debug('Received message from iframe', event.data);
    const { action, exitCode } = Object(event.data) as VipChatFrameMessage;
    if (action === 'HIDE_CLOSE_BUTTON') {
      this.#stopWaiting();
      this.#views.closeButton.remove();
      this.#page.frame.style.visibility = 'visible';
    }
    if (exitCode === 'USER_CANCELED') this.closeFrame();
    if (exitCode === 'NOT_AVAILABLE') this.#end(new ClientAppVipChatError("Vip chat isn't available."));
  }
}
