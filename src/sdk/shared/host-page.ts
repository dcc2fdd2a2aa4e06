/** A page in the web view of a phone's host: it gets one text to start with, and sends texts back. */
declare const WebApp: { getInitData(): string; postMessage(message: string): void };
declare const webkit: { readonly messageHandlers: Readonly<Record<string, { postMessage(message: unknown): void }>> };

type System = 'Windows Phone' | 'Android' | 'iOS' | 'unknown';

export function getMobileOperatingSystem(): System {
  const agent = navigator.userAgent || navigator.vendor || String(Reflect.get(globalThis, 'opera') ?? '');
  if (/windows phone/i.test(agent)) return 'Windows Phone';
  if (/android/i.test(agent)) return 'Android'; // their agents name AppleWebKit, too
  return /iPad|iPhone|iPod|AppleWebKit/.test(agent) && !('MSStream' in globalThis) ? 'iOS' : 'unknown';
}

export function tellHost(message: string): void {
  (getMobileOperatingSystem() === 'iOS' ? webkit.messageHandlers['postMessageListener']! : WebApp).postMessage(message);
}

/** Starts the page with the host's text. On iOS the host is asked, and calls `__main__`; elsewhere the text is there at once. */
export function startHostPage(start: (startData: string) => void, question: unknown = {}): void {
  const nothing = () => {};
  // The host calls these on every page.
  Object.assign(globalThis, { displayFlashScreenshot: nothing, hideFlashScreenshot: nothing, activateTab: nothing, __main__: start });
  if (getMobileOperatingSystem() === 'iOS') webkit.messageHandlers['getInitData']!.postMessage(question);
  else start(WebApp.getInitData());
}
