import type { Spin } from '../../machine/answer.ts';
import { controlFeature } from '../../machine/kit/bus.ts';
import { coinGrab } from '../../machine/kit/coin-grab.ts';
import { coinsByIcon } from '../../machine/kit/coins.ts';
import { feature } from '../../machine/machine.ts';
import { play, set, setText } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { type Step, wait } from '../../runtime/steps.ts';
import { Belfry, BelfryCoinGrab } from './events.ts';
import { cashIcons } from './icons.ts';

const featuresInStepMs = 300;
const startScene = 'slot/coinGrab/popups/start@.object';
const endScene = 'slot/coinGrab/popups/win@.object';

/** The messenger carries the respins that are left, at both ends of the reels. */
const counters = ['numm_fs_anim_left', 'numm_fs_anim_right', 'numm_fs_static_left', 'numm_fs_static_right'];
const writeCounters = (left: number): Step<Slot> => counters.map((counter) => setText(counter, left));
const manyRespins: Step<Slot> = [set('free_spin_static', 'many_fs'), set('free_spin_anim', 'many_fs')];
const getSideTextsAnimation = (left: number): Step<Slot> => [
  set('explosion', 'show'),
  writeCounters(left),
  set('explosion', 'show_cg'),
  manyRespins,
];
const respinIndicatorComplete: Step<Slot> = [writeCounters(0), manyRespins];

const { respinsEnd: _, ...coins } = coinGrab({ icon: cashIcons, needs: 6, blank: -1, counter: false, start: startScene, end: endScene });
export const cashCollect = coins;

/** Where the reels have a light of their own, and what has been won waits in a bar. */
export const bellRespins = feature({
  play: {
    respinsBegin: (spin: Spin) => spin.next === 'respin' && getSideTextsAnimation(spin.respins.left),
    respinsRestore: (spin) => spin.next === 'respin' && getSideTextsAnimation(spin.respins.left),
    beforeReelsStart: (spin) => spin.next === 'respin' && writeCounters(spin.respins.left - 1),
    afterReelsStop: (spin) => spin.was === 'respin' && spin.next === 'respin' && writeCounters(spin.respins.left),
    respinsEnd: (spin) =>
      spin.was === 'respin' && [
        respinIndicatorComplete,
        coins.collect,
        coins.endPopup,
        controlFeature(Belfry.showInfoBoard, BelfryCoinGrab.finished),
        wait(featuresInStepMs),
        set('explosion', 'default'),
        coins.hideIndicator,
        coins.hideBoard,
        play('title', 'default'),
      ],
  },
  brings: { converters: [coinsByIcon({ coins: cashIcons, jackpots: {} })] },
});
