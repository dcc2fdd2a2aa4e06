import { SkuId } from '../../runtime/server/kinds.ts';
import { grant, item } from '../../stand-in/inventory.ts';
import { stories } from '../../stand-in/story.ts';

export default stories(
  { machine: 502, given: (player) => grant(player, [item(SkuId.GEMS, 500)]) },
  {
    'coin grab board': { taps: ['btn_coinGrabInfo'], sees: 'txt_averageBet', closes: ['btn_backToGame'] },
  },
);
