import type { TemplateHook } from '../shared/elements.ts';
import type { LogHandler } from '../shared/forwarded-log.ts';
import type { SessionToken } from '../shared/session-token.ts';
import type { UpdateUnreadMessagesVipChatError } from './errors.ts';

/** Never changes: another count comes as another state. */
export class UnreadMessagesState {
  /** Absent when the service has told of messages, and of no number. */
  readonly count: number | undefined;

  constructor(...given: [count?: number | undefined]) {
    this.count = given.length > 0 ? given[0] : 0;
  }
}

export interface TemplateOptions {
  readonly onFrameContainerTemplate?: TemplateHook;
  readonly onIframeContainerTemplate?: TemplateHook;
  readonly onCloseButtonTemplate?: TemplateHook;
}

export interface VipChatOptions extends TemplateOptions {
  /** Where the chat's own page is. */
  readonly chatUrl: string;
  /** Where its service is. */
  readonly hostUrl: string;
  /** An operation is asked anew at every use. */
  readonly sessionToken: SessionToken;
  /** Between two looks for unread messages, in ms; by default a minute. */
  readonly timerPeriod: number;
  /** For all services of the SDK. */
  readonly logHandler?: LogHandler | undefined;
  readonly onInitialized?: () => void;
  /** At the end of every attempt to open, whatever came of it. */
  readonly onChatFrameClosed?: () => void;
  readonly onUnreadMessagesStateChanged?: (state: UnreadMessagesState) => void;
  readonly onUpdateUnreadMessagesStarted?: () => void;
  readonly onUpdateUnreadMessagesEnded?: () => void;
  readonly onUpdateUnreadMessagesByTimerError?: (error: UpdateUnreadMessagesVipChatError) => void;
}
