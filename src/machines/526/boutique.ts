import { InGameStore, InGameStoreMessages } from '../../features/in-machine/in-game-store/api.ts';
import { Machine } from '../../machine/api.ts';
import { feature } from '../../machine/machine.ts';
import { answeredNow } from '../../runtime/bus.ts';
import type { Host } from '../../runtime/host.ts';
import { reaches } from '../../runtime/observable.ts';

async function updateDoor(host: Host): Promise<void> {
  await reaches(host, answeredNow(host, InGameStore.checkAvailablePrice), Boolean); // the store starts later than the machine
  const { containsAvailablePrice } = await host.ask(InGameStore.checkAvailablePrice);
  host.publish(containsAvailablePrice ? InGameStore.unlockButton : InGameStore.lockButton);
}

/** The boutique beside the reels opens when the player can buy something. One that can't open at all sends them back to the lobby. */
export const boutique = feature({
  play: {
    init: (_, { host }) => void host.on(InGameStoreMessages.error, () => host.publish(Machine.leave, {})),
    idleEntered: (_, { host }) => void host.start(updateDoor),
  },
});
