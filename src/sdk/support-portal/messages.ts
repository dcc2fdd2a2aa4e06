/** What the page around the frame and the widget in it say to each other. */
export const SDK_SENDER = 'support-portal-sdk';
export const WIDGET_SENDER = 'support-portal-widget';

export const ActionType = {
  READY: 'READY',
  LOADED: 'LOADED',
  EXIT_CODE: 'EXIT_CODE',
  DEEPLINK_CLICK: 'DEEPLINK_CLICK',
  HIDE_CLOSE_BUTTON: 'HIDE_CLOSE_BUTTON',
  SHOW_CLOSE_BUTTON: 'SHOW_CLOSE_BUTTON',
  MINIMIZE: 'MINIMIZE',
  SET_PARAMS: 'SET_PARAMS',
} as const;

export interface FrameMessage {
  /** An `ActionType`, or a text that only the widget and the page know. */
  readonly action: string;
  readonly sender: string;
  readonly payload?: unknown;
}
export interface ExitCodePayload {
  readonly status: string;
  readonly code: number;
  readonly message?: string;
}
export interface DeeplinkPayload {
  readonly deeplink: string;
}
/** By which the player can go on with a conversation later, until its end. */
export interface MinimizePayload {
  readonly supportSessionId: string;
  readonly target: string;
  readonly endTime: number;
}

const has =
  <T>(fields: Readonly<Record<string, 'string' | 'number'>>) =>
  (value: unknown): value is T =>
    typeof value === 'object' && value !== null && Object.entries(fields).every(([name, kind]) => typeof Reflect.get(value, name) === kind);

export const isFrameMessage = has<FrameMessage>({ action: 'string', sender: 'string' });
export const isWidgetMessage = (value: unknown): value is FrameMessage => isFrameMessage(value) && value.sender === WIDGET_SENDER;
export const isExitCodePayload = has<ExitCodePayload>({ status: 'string', code: 'number' });
export const isDeeplinkPayload = has<DeeplinkPayload>({ deeplink: 'string' });
export const isMinimizePayload = has<MinimizePayload>({ supportSessionId: 'string', target: 'string', endTime: 'number' });
