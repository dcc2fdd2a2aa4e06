import { SkuId } from '../../runtime/server/kinds.ts';
import { grant, item } from '../../stand-in/inventory.ts';
import { stories } from '../../stand-in/story.ts';
import { nodeOf } from './progress-meter.ts';
import { liftTo } from './progress.stand-in.ts';

export default stories(
  { machine: 502, given: (player) => grant(player, [item(SkuId.GEMS, 500)]) },
  {
    'half way up the tower': {
      happens: (player) => liftTo(player, 13),
      sees: `//${nodeOf(13)}[@state = "static_current"]`,
    },
    'coin grab board': { taps: ['btn_coinGrabInfo'], sees: 'txt_averageBet', closes: ['btn_backToGame'] },
  },
);
