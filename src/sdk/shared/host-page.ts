/** A page in the web view of a phone's host: it gets one text to start with, and sends texts back. */
declare const WebApp: { getInitData(): string; postMessage(message: string): void };
interface MessageHandlers {
  readonly messageHandlers: Readonly<Record<string, { postMessage(message: unknown): void } | undefined>>;
}

type System = 'Windows Phone' | 'Android' | 'iOS' | 'unknown';

export function getMobileOperatingSystem(): System {
  const agent = navigator.userAgent || navigator.vendor || String(Reflect.get(globalThis, 'opera') ?? '');
  if (/windows phone/i.test(agent)) return 'Windows Phone';
  if (/android/i.test(agent)) return 'Android'; // their agents name AppleWebKit, too
  return /iPad|iPhone|iPod|AppleWebKit/.test(agent) && !('MSStream' in globalThis) ? 'iOS' : 'unknown';
}

/** A handler that is missing hears nothing. */
const postOnIos = (name: string, message: unknown) =>
  (Reflect.get(globalThis, 'webkit') as MessageHandlers | undefined)?.messageHandlers[name]?.postMessage(message);

export function tellHost(message: string): void {
  if (getMobileOperatingSystem() === 'iOS') postOnIos('postMessageListener', message);
  else WebApp.postMessage(message);
}

export function readStartData<T>(startData: string): T {
  try {
    return JSON.parse(startData) as T;
  } catch {
    throw new SyntaxError('The start data is not JSON.'); // the parser's own message may quote the token
  }
}

/** Starts the page with the host's text. On iOS the host is asked, and calls `__main__`; elsewhere the text is there at once. */
export function startHostPage(start: (startData: string) => void, question: unknown = {}): void {
  const nothing = () => {};
  // The host calls these on every page.
  Object.assign(globalThis, { displayFlashScreenshot: nothing, hideFlashScreenshot: nothing, activateTab: nothing, __main__: start });
  if (getMobileOperatingSystem() === 'iOS') postOnIos('getInitData', question);
  else start(WebApp.getInitData());
}
