import { Game } from '../engine/game/game.ts';
import { isMachineIdle } from '../framework/machine-activity.ts';
import type { Host } from '../runtime/host.ts';
import { stateSwitch } from '../runtime/observable.ts';
import { after } from '../runtime/signal.ts';
import { Machines } from './api.ts';

/** Milliseconds: the player has pressed for a single spin, which is over before any screen goes dark. */
const singleSpin = 10_000;
/** Milliseconds without an answer of the server: the machine waits for a choice, and nobody is there. */
const longestPause = 60_000;

/** Automatic and free spins need no touch, so the device would take the player for gone. */
export function keepScreenOn(host: Host): void {
  const { device } = host.get(Game);
  stateSwitch(host, host.get(isMachineIdle), async (me, isIdle) => {
    if (isIdle) return;
    await me.delay(singleSpin);
    me.own(() => device.keepScreenOn(false));
    for (;;) {
      device.keepScreenOn(true);
      const [what] = await me.choice({ goesOn: Machines.answered, waits: after(longestPause) });
      if (what === 'goesOn') continue;
      device.keepScreenOn(false);
      await me.next(Machines.answered);
    }
  });
}
