import type { TemplateHook } from '../shared/elements.ts';
import type { LogHandler } from '../shared/forwarded-log.ts';
import type { SessionToken } from '../shared/session-token.ts';
import type { ExitCodePayload, FrameMessage, MinimizePayload } from './messages.ts';

export type WidgetMessageListener = (message: FrameMessage, from: Window) => void;

export interface TemplateOptions {
  readonly onOverlayShow?: TemplateHook;
  readonly onPortalWindowShow?: TemplateHook;
  readonly onCloseButtonShow?: TemplateHook;
  readonly onDeeplinkClick?: ((deeplink: string, closePortal: () => void) => void) | undefined;
}

export interface SupportPortalSdkOptions extends TemplateOptions {
  readonly portalUrl: string;
  readonly apiGatewayUrl: string;
  /** An operation is asked anew at every opening. */
  readonly sessionToken: SessionToken;
  readonly language?: string | undefined;
  /** The way on which the widget gets its parameters. */
  readonly paramsTransport?: 'url' | 'postMessage' | undefined;
  readonly customParameters?: ReadonlyMap<string, unknown> | undefined;
  /** For all services of the SDK; an empty one makes it silent. */
  readonly logHandler?: LogHandler | undefined;
  readonly onInitialized?: () => void;
  /** At the end of every attempt to open, whatever came of it. */
  readonly onSupportPortalFrameClosed?: () => void;
  readonly onWidgetReady?: () => void;
  readonly onWidgetLoaded?: () => void;
  readonly onExitCode?: (payload: ExitCodePayload) => void;
  readonly onWidgetMinimized?: (payload: MinimizePayload) => void;
  /** What the SDK doesn't handle itself. */
  readonly onWidgetMessage?: WidgetMessageListener;
}

/** Pages in plain JavaScript give null for what they don't have. */
export interface SupportPortalOpenOptions {
  /** The portal's page. */
  readonly popupId?: string | null | undefined;
  readonly extraQueryParams?: ReadonlyMap<string, unknown> | null | undefined;
  /** The body when absent. */
  readonly portalContainer?: string | Element | null | undefined;
  /** The conversation to go on with, and where in it. */
  readonly supportSessionId?: string | null | undefined;
  readonly target?: string | null | undefined;
}
