/*
 * Describes ways through the free spin chooser on machine 571: what to tap, what must then be seen
 * and how to close it again. Only the first story meets the tutorial; the others skip it before
 * they open and bring enough clovers to buy.
 */
import { skipTutorial } from '../../../framework/tutorial/progress.ts';
import type { Host } from '../../../runtime/host.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { grant, item } from '../../../stand-in/inventory.ts';
import type { Player } from '../../../stand-in/player.ts';
import { stories } from '../../../stand-in/story.ts';
import { tutorialType } from './tutorial.ts';

/**
 * Enough for any offer: the dearest is 8 spins at ×5, 8 × 5 × 48 = 1920.
 */
const rich = (player: Player) => grant(player, [item(SkuId.FEATURE_CHOICE_COINS, 3000)]);
const knowing = (host: Host) => skipTutorial(host, tutorialType, 'Local');

export default stories(
  { machine: 571, taps: ['btn_featureChoice'] },
  {
    'first time': { taps: ['btn_featureChoice', 'btnFeatureName'], sees: 'Right_flick_thumb_bone03', closes: ['back', 'closeBtn'] },
    chosen: {
      given: rich,
      opens: knowing,
      taps: ['btn_featureChoice', 'btnFeatureName', 'plusBtn1'],
      sees: 'prices',
      closes: ['closeBtn'],
    },
    'the mascot chooses': {
      given: rich,
      opens: knowing,
      taps: ['btn_featureChoice', 'mascotChooseBtn'],
      sees: 'chosenPriceTxt',
      closes: ['closeBtn', 'closeBtn'],
    },
    'bought free spins': {
      given: rich,
      opens: knowing,
      taps: ['btn_featureChoice', 'btnFeatureName', 'goBtn'],
      sees: 'btn_start',
      mustBePlayed: true,
    },
  },
);
