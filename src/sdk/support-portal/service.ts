import { withoutToken } from '../shared/address.ts';
import { containerFor } from '../shared/elements.ts';
import { CloseFrameSupportPortalError, InitializeSupportPortalError, OpenFrameSupportPortalError, SupportPortalError } from './errors.ts';
import { FrameController, type FrameControllerCallbacks } from './frame-controller.ts';
import { Log, logged } from './log.ts';
import { type FrameMessage, SDK_SENDER } from './messages.ts';
import type { SupportPortalOpenOptions, SupportPortalSdkOptions, WidgetMessageListener } from './options.ts';
import { uriResolver } from './uri-resolver.ts';

/** The support's page over the page that makes the service. There is one at a time. */
export class SupportPortalService {
  readonly #uriResolver: ReturnType<typeof uriResolver>;
  readonly #widgetMessageListeners = new Set<WidgetMessageListener>();
  #isInitialized = false;
  #frameController: FrameController | undefined;

  constructor(private readonly options: SupportPortalSdkOptions) {
    if ('logHandler' in options) Log.handler = options.logHandler;
    this.#uriResolver = uriResolver(options);
  }

  get isOpened(): boolean {
    return this.#frameController?.isOpened ?? false;
  }

  async initialize(): Promise<void> {
    Log.info('Start initialization.');
    if (this.#isInitialized) {
      const reason = new SupportPortalError('Support Portal is already initialized.');
      throw logged(new InitializeSupportPortalError(reason));
    }
    this.#isInitialized = true;
    Log.info('Initialization completed successfully.');
    this.options.onInitialized?.();
  }

  /** Completes when the portal has closed. */
  async open(given?: SupportPortalOpenOptions | null): Promise<void> {
    const openOptions = given ?? {};
    try {
      this.#needsInitialization();
      if (this.isOpened) throw logged(new SupportPortalError('Support Portal is already opened.'));
      const url = this.#uriResolver.getUrl(openOptions);
      Log.info(`Trying to show Support Portal. URL: ${withoutToken(url)}`);
      const container = containerFor(openOptions.portalContainer, SupportPortalError);
      const controller = new FrameController(url, container, this.#callbacks, this.options);
      this.#frameController = controller;
      if (this.#uriResolver.shouldSendParamsViaPostMessage) controller.setParamsToSend(this.#uriResolver.getSetParamsPayload(openOptions));
      await controller.openFrame();
      Log.info('Support Portal has been closed.');
    } catch (error) {
      throw logged(new OpenFrameSupportPortalError(error));
    } finally {
      this.options.onSupportPortalFrameClosed?.();
    }
  }

  openWithPopupId(
    popupId?: SupportPortalOpenOptions['popupId'],
    extraQueryParams?: SupportPortalOpenOptions['extraQueryParams'],
    portalContainer?: SupportPortalOpenOptions['portalContainer'],
    supportSessionId?: SupportPortalOpenOptions['supportSessionId'],
    target?: SupportPortalOpenOptions['target'],
  ): Promise<void> {
    return this.open({ popupId, extraQueryParams, portalContainer, supportSessionId, target });
  }

  close(): void {
    try {
      this.#needsInitialization();
      if (!this.isOpened) return;
      Log.info('Trying to close Support Portal.');
      this.#frameController?.closeFrame();
      Log.info('Support Portal has been successfully closed.');
    } catch (error) {
      throw logged(new CloseFrameSupportPortalError(error));
    }
  }

  /** The service may be initialized again. */
  dispose(): void {
    this.#needsInitialization();
    this.close();
    this.#widgetMessageListeners.clear();
    this.#isInitialized = false;
    Log.info('Support Portal SDK disposed.');
  }

  sendMessage(message: Omit<FrameMessage, 'sender'>): void {
    if (this.isOpened) this.#frameController?.postMessage({ ...message, sender: SDK_SENDER });
    else Log.info('Support Portal is not opened. Cannot send message.');
  }

  /** Gives the way to stop listening. */
  subscribeWidgetMessages(listener: WidgetMessageListener): () => void {
    this.#widgetMessageListeners.add(listener);
    return () => void this.#widgetMessageListeners.delete(listener);
  }

  #needsInitialization(): void {
    if (!this.#isInitialized) throw logged(new SupportPortalError('Support Portal must be initialized first.'));
  }

  readonly #callbacks: FrameControllerCallbacks = {
    onFrameClosed: () => Log.debug('Frame closed callback'),
    closePortal: () => this.close(),
    onWidgetReady: () => {
      Log.debug('Widget ready callback');
      this.options.onWidgetReady?.();
    },
    onWidgetLoaded: () => {
      Log.debug('Widget loaded callback');
      this.options.onWidgetLoaded?.();
    },
    onExitCode: (payload) => {
      Log.debug('Exit code callback', payload);
      this.options.onExitCode?.(payload);
    },
    onWidgetMinimized: (payload) => {
      Log.debug('Widget minimized callback', payload);
      this.options.onWidgetMinimized?.(payload);
    },
    onWidgetMessage: (message, from) => {
      const attempt = (tell: () => void, failure: string) => {
        try {
          tell();
        } catch (error) {
          Log.error(failure, error);
        }
      };
      attempt(() => this.options.onWidgetMessage?.(message, from), 'onWidgetMessage callback threw');
      for (const listener of this.#widgetMessageListeners) attempt(() => listener(message, from), 'subscribeWidgetMessages listener threw');
    },
  };
}
