/** A partner's page in a frame over the game. */

import { styled } from './elements.ts';

/** Milliseconds in which the page must say that it is ready. */
const readyMs = 30_000;

/** Invisible, but laid out, until its page is ready. */
export const hiddenFrame = (url: string, looks: Partial<CSSStyleDeclaration> = {}): HTMLIFrameElement =>
  styled(Object.assign(document.createElement('iframe'), { src: url }), {
    width: '100%',
    height: '100%',
    border: 'none',
    visibility: 'hidden',
    ...looks,
  });

interface FrameViews {
  /** Covers the game. The window lies in it, and in that the frame. */
  readonly cover: HTMLElement;
  readonly window: HTMLElement;
  readonly closeButton: HTMLElement;
}
interface FrameEvents {
  readonly failed: (error: unknown) => void;
  readonly heard: (message: MessageEvent<unknown>) => void;
  readonly closed: () => void;
}

/** Shows the frame until `signal` is aborted. What it gives back is to be called when the page is ready; without that it fails. */
export function showFrame(
  container: Element,
  frame: HTMLIFrameElement,
  { cover, window: portal, closeButton }: FrameViews,
  { failed, heard, closed }: FrameEvents,
  signal: AbortSignal,
): () => void {
  frame.addEventListener('error', failed, { signal });
  // Browsers tell of no page that fails to load: only its own word counts.
  const limit = setTimeout(() => failed(new Error(`The page has not been ready within ${readyMs / 1000} s.`)), readyMs);
  const stopWaiting = () => clearTimeout(limit);
  window.addEventListener('message', heard, { signal });
  closeButton.addEventListener('click', closed, { signal });
  signal.addEventListener('abort', () => {
    stopWaiting();
    closeButton.remove();
    cover.remove();
  });
  container.append(cover);
  portal.append(frame, closeButton);
  return stopWaiting;
}
