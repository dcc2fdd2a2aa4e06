import type { Host } from '../../runtime/host.ts';
import type { Undo } from '../../runtime/life.ts';
import { after } from '../../runtime/signal.ts';
import { IObservableViewContext } from '../feature.ts';
import type { ViewContext } from './place.ts';

interface Gate {
  /** Where the player is, unless said. */
  readonly viewContext?: ViewContext | undefined;
  readonly debounceMs?: number;
}

/** Calls `ready` once, as soon as no popup has been open for a while. The answer calls it off. */
export function whenScreenIsFree(host: Host, ready: () => unknown, { viewContext, debounceMs = 1000 }: Gate = {}): Undo {
  const gate = host.child();
  const screen = host.get(IObservableViewContext);
  gate.start(async (me) => {
    for (;;) {
      const place = viewContext ?? screen.viewContext;
      const moved = screen.viewContextChanged;
      if (!place) await me.next(moved);
      else if (place.isLocked) await me.choice({ free: place.contextUnlocked, moved });
      else if ((await me.choice({ rested: after(debounceMs), locked: place.contextLocked, moved }))[0] === 'rested' && !place.isLocked)
        break;
    }
    host.start(async () => ready());
  });
  return () => gate.end();
}

/** The same for who waits: `await freeScreen(host)`. */
export const freeScreen = (host: Host, gate?: Gate): Promise<void> =>
  host.wait(new Promise((free) => whenScreenIsFree(host, () => free(), gate)));
