import { LevelUp } from '../../features/progression/level-up/api.ts';
import { feature } from '../../framework/feature.ts';
import { answer } from '../../runtime/bus.ts';
import { Loyalty } from './api.ts';
import { showCoinsCollected } from './coins-collected.ts';
import { initialize, openPage, promotionData, rewardsIcon } from './programme.ts';
import { pxsService } from './service.ts';

export default feature({
  always: [
    answer(Loyalty, { openPage, rewardsIcon, showCoinsCollected, socialStatus: (host) => host.get(pxsService).socialStatus }),
    answer(LevelUp, { promotionData }),
    initialize,
  ],
});
