import { InGameStore, InGameStoreMessages } from '../../features/in-machine/in-game-store/api.ts';
import { Machines } from '../../machine/api.ts';
import { feature } from '../../machine/machine.ts';
import { isServed, whileAnswered } from '../../runtime/bus.ts';
import type { Host } from '../../runtime/host.ts';

/** Without anything to sell it stays open: then it tells why it can't begin. */
async function updateDoor(host: Host): Promise<void> {
  const { containsAvailablePrice, hasOffers } = await host.ask(InGameStore.checkAvailablePrice);
  host.publish(hasOffers && !containsAvailablePrice ? InGameStore.lockButton : InGameStore.unlockButton);
}

/** The boutique beside the reels opens when the player can buy something. One that can't open at all sends them back to the lobby. */
export const boutique = feature({
  play: {
    init: (_, { host }) => {
      host.on(InGameStoreMessages.error, () => host.publish(Machines.leave, {}));
      whileAnswered(host, InGameStore.checkAvailablePrice, updateDoor); // the store starts later than the machine, or not at all
    },
    idleEntered: (_, { host }) => {
      if (isServed(host, InGameStore.checkAvailablePrice)) host.start(updateDoor);
    },
  },
});
