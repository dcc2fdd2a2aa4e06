import { skipTutorial } from '../../../framework/tutorial/progress.ts';
import type { Host } from '../../../runtime/host.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { grant, item } from '../../../stand-in/inventory.ts';
import type { Player } from '../../../stand-in/player.ts';
import { stories } from '../../../stand-in/story.ts';
import { Vevu } from './api.ts';
import { coinsTutorial } from './arena.ts';
import { collectionOf } from './stand-in.ts';

const holding =
  (ids: readonly number[], coins = 260) =>
  (player: Player) => {
    for (const id of ids) collectionOf(player).counts[id] = (collectionOf(player).counts[id] ?? 0) + 1;
    grant(player, [item(SkuId.GLIM_VEVU_COINS, coins)]);
  };
const opens = (openStore: boolean) => async (host: Host) => {
  await skipTutorial(host, coinsTutorial, 'Remote');
  await host.ask(Vevu.open, { source: 'STORY', openStore });
};
const some = [101, 102, 102, 104, 201, 203, 204, 205, 301, 402, 402, 402, 403, 404];
/** So few cards that no bag completes a set. */
const bag = (isBig: boolean) => (player: Player) => {
  holding([])(player);
  grant(player, [item(SkuId.VEVU_BAG, { amount: 1, bagType: isBig ? 'big' : 'small' })]);
};

export default stories(
  { isAlone: true, opens: opens(false), sees: 'setPrizeTxt', closes: ['closeBtn'] },
  {
    armoury: { given: holding(some) },
    'a full set': { given: holding([...some, 103, 105]), sees: 'okBtn', closes: ['okBtn', 'closeBtn'] },
    'a bag': { given: bag(false), taps: ['bagBtn'], sees: 'continueBtn', closes: ['continueBtn', 'closeBtn'] },
    'a big bag, closed': { given: bag(true), sees: 'bagHintTxt', closes: ['continueBtn', 'closeBtn'] },
    store: { given: holding(some), opens: opens(true), sees: 'bagCardsTxt', closes: ['closeBtn', 'closeBtn'] },
  },
);
