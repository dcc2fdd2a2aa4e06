import { InGameStore, InGameStoreMessages } from '../../features/in-machine/in-game-store/api.ts';
import { Machine } from '../../machine/api.ts';
import { awaited, sendEvent } from '../../machine/kit/bus.ts';
import { feature } from '../../machine/machine.ts';
import { isServed } from '../../runtime/bus.ts';

/** The boutique beside the reels opens when the player can buy something. One that can't open at all sends them back to the lobby. */
export const boutique = feature({
  play: {
    init: (_, { host }) => void host.on(InGameStoreMessages.error, () => host.publish(Machine.leave, {})),
    idleEntered: (_, m) =>
      isServed(m.host, InGameStore.checkAvailablePrice) &&
      (() =>
        m.beside(
          'boutique',
          awaited(
            (host) => host.wait(host.ask(InGameStore.checkAvailablePrice)),
            ({ containsAvailablePrice: canBuy }) => sendEvent(canBuy ? InGameStore.unlockButton : InGameStore.lockButton),
          ),
        )),
  },
});
