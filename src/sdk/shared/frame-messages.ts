/** A page of somebody else that is shown in a frame. */
export interface RemotePage {
  readonly frame: HTMLIFrameElement;
  readonly origin: string;
}

/** Whether a message comes from the page itself. */
export const isFromPage = ({ frame, origin }: RemotePage, message: Pick<MessageEvent, 'source' | 'origin'>): boolean =>
  message.origin === origin && message.source !== null && message.source === frame.contentWindow;

/** Whether a message comes from the page, or from a frame inside it, and from nowhere else. */
export function isFrom({ frame, origin }: RemotePage, message: Pick<MessageEvent, 'source' | 'origin'>): boolean {
  if (message.origin !== origin || !frame.contentWindow) return false;
  for (let sender = message.source as Window | null; sender; sender = sender === sender.parent ? null : sender.parent)
    if (sender === frame.contentWindow) return true;
  return false;
}

/** Only the page itself gets it, wherever its frame has gone meanwhile. */
export const tell = ({ frame, origin }: RemotePage, message: unknown): void => frame.contentWindow?.postMessage(message, origin);
