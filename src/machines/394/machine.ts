import { own, type Spin } from '../../machine/answer.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { spinCounter } from '../../machine/kit/spin-counter.ts';
import { feature, machine } from '../../machine/machine.ts';
import { popup } from '../../machine/screen.ts';
import { locked } from '../../machine/steps/panel.ts';
import { isCollapsing, toldOnce } from '../../machine/wire/records.ts';
import { int, list } from '../../runtime/record.ts';
import { coinWheels, goldBullseye, silverBullseye, wheelsNeeded } from './coin-wheels.ts';

export const startPopup = 'slot/popups/start_slot/scene.object';
const crazeBetsIn = own('crazeBets', list(int));

/** Whoever sits down reads what the bullseyes do, but not in the middle of a collapse. */
const greet = (spin: Spin) => !isCollapsing(spin) && locked(popup(startPopup, {}, 'btn_start'));
const welcome = feature({
  play: {
    initToIdleTriggered: greet,
    initToFreeSpinRecoveryTriggered: greet,
    initToRespinsRecoveryTriggered: greet,
    initToScatterTriggered: greet,
    initToBonusRecoveryTriggered: greet,
  },
});

/** Bullseyes turn into coin wheels. A line of small symbols under the reels tells what is coming. */
export const m394 = machine(394, {
  fields: [{ reels: 5, rows: 3, bottomLine: [0, 1, 2, 1, 0] }],
  pictures: { [silverBullseye]: '394-silver-bullseye', [goldBullseye]: '394-gold-bullseye' },
  anticipation: [
    { icons: [1], needs: 3 },
    { icons: [silverBullseye, goldBullseye], needs: wheelsNeeded },
  ],
  betPromotion: crazeBetsIn,
  converters: [toldOnce('crazeBets')],
  features: {
    welcome,
    coinWheels,
    freeSpins: freeSpins({ counter: false }),
    spinCounter: spinCounter({ countsRunning: false }),
    megaWin: megaWin(),
  },
  sounds: { win_1: '394/arrow', win_2: 'win-2', win_3: 'win-3' },
});
