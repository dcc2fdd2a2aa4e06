import type { SceneNode } from '../../../engine/nodes/node.ts';
import { feature } from '../../../framework/feature.ts';
import { fill } from '../../../framework/screen/outlets.ts';
import { build, button, label, picture, sceneView } from '../../../framework/views/view.ts';
import { MachineRightSlot, openMachine } from '../../../machine/api.ts';
import { answer } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { live } from '../../../runtime/live.ts';
import { gameSettings } from '../../../runtime/server/game-settings.ts';
import { short } from '../../../runtime/words.ts';
import { secondCurrencies } from '../../../store/balance/api.ts';
import { InGameStore } from './api.ts';
import { heroesStore, petStore, puzzleStore } from './boxes/stores.ts';
import { funPointsStore, starPointsStore } from './promotion/stores.ts';
import { type StoreName, StoreSettings } from './server.ts';
import { containsAvailablePrice, inGameStore, type StoreKind } from './store.ts';

export const stores: Readonly<Record<StoreName, StoreKind<any>>> = {
  FUN_POINTS: funPointsStore,
  STAR_POINTS: starPointsStore,
  PET: petStore,
  PUZZLE: puzzleStore,
  HEROES: heroesStore,
};

const StoreButton = sceneView('StoreModule/sceneStoreButton.object', {
  open: button('inGameStoreBtn'),
  logo: picture('storeLogo', 'fit'),
  balance: label('storeBalanceTxt'),
});

const storeSettings = live({ ask: (host: Host) => host.ask(gameSettings('IN_GAME_STORE', StoreSettings)) });

async function storeOf(host: Host): Promise<StoreName | undefined> {
  const [{ machine }, settings] = await Promise.all([openMachine(host), host.ask(storeSettings)]);
  return settings?.machines[machine];
}

/** Machines with a store have its door beside the reels, with what the player can spend there. */
async function storeDoor(host: Host, into: SceneNode): Promise<void> {
  const name = await storeOf(host);
  if (!name) return;
  const [store, view] = [stores[name], await build(host, StoreButton, into)];
  view.logo.picture = `StoreModule/logo-${name}`;
  host.get(secondCurrencies).watch(host, store.currencies[0]!, (balance) => (view.balance.text = short(balance)));
  host.on(view.open.tapped, () => host.publish(InGameStore.show));
}

async function runStore(host: Host): Promise<void> {
  const name = await storeOf(host);
  if (!name) return;
  answer(InGameStore, {
    visit: inGameStore(host, stores[name]),
    checkAvailablePrice: async (me) => ({ containsAvailablePrice: await containsAvailablePrice(me, stores[name]) }),
  })(host);
}

export default feature({ game: [runStore, fill(MachineRightSlot, storeDoor, 4)] });
