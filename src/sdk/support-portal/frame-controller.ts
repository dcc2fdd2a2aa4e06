import { webOrigin } from '../shared/address.ts';
import { isFromFrame, type RemotePage, tell } from '../shared/frame-messages.ts';
import { hiddenFrame, showFrame } from '../shared/frame.ts';
import { ClientAppSupportPortalError, SupportPortalError } from './errors.ts';
import { Log } from './log.ts';
import {
  type ExitCodePayload,
  type FrameMessage,
  isDeeplinkPayload,
  isExitCodePayload,
  isFrameMessage,
  isMinimizePayload,
  type MinimizePayload,
  SDK_SENDER,
} from './messages.ts';
import type { TemplateOptions, WidgetMessageListener } from './options.ts';
import { buildViews } from './views.ts';

export interface FrameControllerCallbacks {
  readonly onFrameClosed: () => void;
  readonly closePortal: () => void;
  readonly onWidgetReady?: () => void;
  readonly onWidgetLoaded?: () => void;
  readonly onExitCode?: (payload: ExitCodePayload) => void;
  readonly onWidgetMinimized?: (payload: MinimizePayload) => void;
  readonly onWidgetMessage?: WidgetMessageListener;
}

const lastStatuses = new Set(['success', 'canceled', 'error']);
const invalidToken = 401;

/**
 * The widget in its frame, for one opening.
 *
 *   built ──openFrame──▶ loading ──READY──▶ shown ──exit, MINIMIZE, close──▶ closed
 *                           └──frame error, or 30 s without READY──▶ failed
 */
export class FrameController {
  readonly #views: ReturnType<typeof buildViews>;
  readonly #page: RemotePage;
  readonly #closed = new AbortController();
  #isWidgetReady = false;
  #setParamsPayload: Readonly<Record<string, unknown>> | undefined;
  #stopWaiting = () => {};
  #complete = () => {};

  constructor(
    url: string,
    private readonly container: Element,
    private readonly callbacks: FrameControllerCallbacks,
    private readonly templateOptions: TemplateOptions,
  ) {
    const origin = webOrigin(url);
    if (!origin) throw new SupportPortalError('The address of the portal is no web address.');
    const frame = Object.assign(hiddenFrame(url, { borderRadius: '8px' }), { allow: 'clipboard-read; clipboard-write' });
    this.#page = { frame, origin };
    this.#views = buildViews(templateOptions);
  }

  get isOpened(): boolean {
    return this.container.contains(this.#views.overlayContainer);
  }

  /** Completes when the portal has closed. */
  openFrame(): Promise<void> {
    const { overlayContainer: cover, portalWindow: window, closeButton } = this.#views;
    return new Promise((complete, fail) => {
      this.#complete = complete;
      const failed = (error: unknown) => {
        Log.debug('Received error from iframe', error);
        this.#close();
        fail(new ClientAppSupportPortalError('Iframe error when loading portal.', error));
      };
      const events = { failed, heard: (event: MessageEvent) => this.#receive(event), closed: () => this.closeFrame() };
      this.#stopWaiting = showFrame(this.container, this.#page.frame, { cover, window, closeButton }, events, this.#closed.signal);
    });
  }

  /** They go out at every READY. */
  setParamsToSend(payload: Readonly<Record<string, unknown>>): void {
    this.#setParamsPayload = payload;
    if (this.#isWidgetReady) this.#sendParams();
  }

  closeFrame(): void {
    this.#close();
    this.#complete();
  }

  /** Never fails: what can't be sent is logged. */
  postMessage(message: FrameMessage): void {
    const { action, sender } = message;
    if (sender !== SDK_SENDER) Log.error('Message sender is not SDK. Cannot send message.');
    else if (!this.#page.frame.contentWindow) Log.error(`Cannot send ${action}: contentWindow is null`);
    else
      try {
        tell(this.#page, message);
        Log.info(`Message ${action} sent successfully`);
      } catch (error) {
        Log.error(`Failed to send ${action} message`, error);
      }
  }

  #close(): void {
    if (this.#closed.signal.aborted) return;
    this.#isWidgetReady = false;
    this.#closed.abort();
    this.callbacks.onFrameClosed();
  }

  #sendParams(): void {
    if (!this.#setParamsPayload) return;
    const { sessionToken: _, ...shown } = this.#setParamsPayload;
    Log.info('Sending SET_PARAMS message to widget');
    Log.debug('SET_PARAMS payload:', shown);
    this.postMessage({ action: 'SET_PARAMS', sender: SDK_SENDER, payload: this.#setParamsPayload });
  }

  #receive(event: MessageEvent<unknown>): void {
    // After a redirect the portal may be of another origin than its address.
    if (!isFromFrame(this.#page.frame, event)) return;
    const message = event.data;
    if (!isFrameMessage(message)) return Log.debug('Received invalid message structure', message);
    if (message.sender === SDK_SENDER) return;
    Log.debug('Received message from iframe', message);
    const act = Object.hasOwn(this.#actions, message.action) && this.#actions[message.action];
    if (act) act(message.payload);
    else this.callbacks.onWidgetMessage?.(message, event.source as Window);
  }

  readonly #actions: Readonly<Record<string, (payload: unknown) => void>> = {
    READY: () => {
      Log.info('Widget is ready');
      this.#isWidgetReady = true;
      this.#stopWaiting();
      this.#views.closeButton.style.display = 'none';
      this.#page.frame.style.visibility = 'visible';
      this.#sendParams();
      this.callbacks.onWidgetReady?.();
    },
    LOADED: () => {
      Log.info('Widget has loaded');
      this.callbacks.onWidgetLoaded?.();
    },
    EXIT_CODE: (payload) => {
      if (!isExitCodePayload(payload)) return Log.error('Invalid EXIT_CODE payload', payload);
      const { status, code, message } = payload;
      Log.info(`Widget exit code: status=${status}, code=${code}, message=${message}`);
      this.callbacks.onExitCode?.(payload);
      if (code === invalidToken) Log.info('Received 401 exit code, closing portal');
      if (code === invalidToken || lastStatuses.has(status)) this.closeFrame();
    },
    DEEPLINK_CLICK: (payload) => {
      if (!isDeeplinkPayload(payload)) return Log.error('Invalid DEEPLINK_CLICK payload', payload);
      Log.info(`Deeplink clicked: ${payload.deeplink}`);
      this.templateOptions.onDeeplinkClick?.(payload.deeplink, this.callbacks.closePortal);
    },
    HIDE_CLOSE_BUTTON: () => void (this.#views.closeButton.style.display = 'none'),
    SHOW_CLOSE_BUTTON: () => void (this.#views.closeButton.style.display = 'flex'),
    MINIMIZE: (payload) => {
      if (!isMinimizePayload(payload)) return Log.error('Invalid MINIMIZE payload', payload);
      const { supportSessionId, target, endTime } = payload;
      Log.info(`Widget minimize requested: supportSessionId=${supportSessionId}, target=${target}, endTime=${endTime}`);
      this.callbacks.onWidgetMinimized?.(payload);
      this.closeFrame();
    },
  };
}
