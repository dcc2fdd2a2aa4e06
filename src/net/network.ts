import type { Provider } from '../runtime/inject.ts';
import type { Source } from '../runtime/signal.ts';

export interface Network {
  /** The device has a network. */
  readonly isOnline: boolean;
  /** There is any use in staying connected: besides, the player is looking. */
  readonly isThere: boolean;
  readonly changed: Source<void>;
}

const browser: Network = {
  get isOnline() {
    return navigator.onLine;
  },
  get isThere() {
    return navigator.onLine && document.visibilityState !== 'hidden';
  },
  changed: {
    add(listener) {
      const tell = () => listener();
      const sources = [
        [window, 'online'],
        [window, 'offline'],
        [document, 'visibilitychange'],
      ] as const;
      for (const [target, event] of sources) target.addEventListener(event, tell);
      return { dispose: () => sources.forEach(([target, event]) => target.removeEventListener(event, tell)) };
    },
  },
};

/** The network of the device that the game runs on. Hosts that are no browser provide their own. */
export const INetwork: Provider<Network> = { name: 'INetwork', make: () => browser };
