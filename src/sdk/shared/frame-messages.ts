/** A page of somebody else that is shown in a frame. */
export interface RemotePage {
  readonly frame: HTMLIFrameElement;
  readonly origin: string;
}

/** Whether a message comes from what the frame shows now. After a redirect that may be of another origin than the frame's address. */
export const isFromFrame = ({ contentWindow }: HTMLIFrameElement, { source }: Pick<MessageEvent, 'source'>): boolean =>
  source !== null && source === contentWindow;

/** Whether a message's sender is the page in the frame, or a frame inside it. Both may be of another origin than the frame's address. */
export function isInFrame({ contentWindow }: HTMLIFrameElement, sender: MessageEventSource | null): boolean {
  if (!contentWindow) return false;
  for (let at = sender as Window | null; at; at = at === at.parent ? null : at.parent) if (at === contentWindow) return true;
  return false;
}

/** Only the page itself gets it, wherever its frame has gone meanwhile. */
export const tell = ({ frame, origin }: RemotePage, message: unknown): void => frame.contentWindow?.postMessage(message, origin);
