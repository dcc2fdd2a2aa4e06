/** A page of somebody else that is shown in a frame. */
export interface RemotePage {
  readonly frame: HTMLIFrameElement;
  readonly origin: string;
}

/** Whether a message comes from the page itself. */
export const isFromPage = ({ frame, origin }: RemotePage, message: Pick<MessageEvent, 'source' | 'origin'>): boolean =>
  message.origin === origin && message.source !== null && message.source === frame.contentWindow;

/** Whether a message's sender is the page in the frame, or a frame inside it. Both may be of another origin than the frame's address. */
export function isInFrame({ contentWindow }: HTMLIFrameElement, sender: MessageEventSource | null): boolean {
  if (!contentWindow) return false;
  for (let at = sender as Window | null; at; at = at === at.parent ? null : at.parent) if (at === contentWindow) return true;
  return false;
}

/** Only the page itself gets it, wherever its frame has gone meanwhile. */
export const tell = ({ frame, origin }: RemotePage, message: unknown): void => frame.contentWindow?.postMessage(message, origin);
