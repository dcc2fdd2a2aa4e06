import type { Host } from '../../../runtime/host.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { grant, item } from '../../../stand-in/inventory.ts';
import type { Player } from '../../../stand-in/player.ts';
import { stories } from '../../../stand-in/story.ts';
import { AlbumFactory } from './api.ts';
import { FactoryNotes, factoryState } from './factory.ts';
import { factoryOf } from './stand-in.ts';

const printed =
  (points: number, ...collected: number[]) =>
  (player: Player) =>
    void Object.assign(factoryOf(player), { points, collected: [...collected] });
async function opens(host: Host): Promise<void> {
  host.get(FactoryNotes).Enhancer_HasScrolledLastMilestone = true;
  await host.get(factoryState).refresh();
  await host.ask(AlbumFactory.openProgress);
}
export default stories(
  { isAlone: true, opens, sees: 'pointsTxt', closes: ['closeBtn'] },
  {
    'on the way': { given: printed(95, 0) },
    'the last prize': { given: printed(650, 0, 1, 2, 3, 4, 5), taps: ['itemBtn'], sees: 'okBtn', closes: ['okBtn', 'closeBtn'] },
    'a pack each day': {
      opens: () => {},
      happens: (player) => void grant(player, [item(SkuId.DAILY_PACK, { amount: 1, configId: 'silver' })]),
      sees: 'dailyPackTxt',
    },
  },
);
