import { PopupTests } from '../../features/diagnostics/developer-panel/api.ts';
import { feature } from '../../framework/feature.ts';
import { fill } from '../../framework/screen/outlets.ts';
import { HrPowerOutlet, MegaBonus } from '../../lobby/bottom-bar/api.ts';
import { answer } from '../../runtime/bus.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { words } from '../../runtime/words.ts';
import { getAdditionalData, rewardKind } from '../../store/rewards/api.ts';
import { bonusDoor } from '../../store/user-bonuses/api.ts';
import { playMegaBonus, testMegaBonus } from './flow.ts';
import { bonusPower } from './power.ts';
import { GoldenSpinItem } from './server.ts';
import { formatRewardAmountShort } from './values.ts';

export default feature({
  always: [
    bonusDoor('MEGA_BONUS', 'GOLDEN_SPIN'),
    rewardKind(SkuId.GOLDEN_SPIN, {
      caption(sku, host) {
        const maxWin = getAdditionalData(sku, GoldenSpinItem)?.maxWin;
        return maxWin ? words(host, 'golden_up_to', formatRewardAmountShort(maxWin)) : '';
      },
    }),
    answer(MegaBonus, {
      playRegular: (host, { isRestore }) => playMegaBonus(host, { bonusType: 'MEGA_BONUS', isRestore }),
      playGoldenSpin: (host, { isRestore }) => playMegaBonus(host, { bonusType: 'GOLDEN_SPIN', isRestore }),
    }),
    answer(PopupTests, { testMegaBonus }),
    fill(HrPowerOutlet, bonusPower),
  ],
});
