import { grabGoesOn } from '../../machine/kit/coin-grab-model.ts';
import { coinGrab } from '../../machine/kit/coin-grab.ts';
import { firstTimePopup } from '../../machine/kit/first-time-popup.ts';
import { jackpots } from '../../machine/kit/jackpots.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';
import { locked } from '../../machine/steps/panel.ts';
import { lines } from '../../machine/steps/win-lines.ts';
import { par } from '../../runtime/steps.ts';
import { cash, cashIcons, cashValues, extras, withCash } from './cash.ts';
import { chest } from './chest.ts';
import { firstSpins } from './first-spins.ts';
import { enhance, factorOf, pots, potTexts } from './pots.ts';

const grab = coinGrab({
  icon: cashIcons[0]!,
  values: cashValues,
  extras,
  factor: factorOf,
  startTexts: potTexts,
  start: 'slot/coinGrab/popups/welcome@.object',
  emotions: 4,
});

/** Smugglers hide their cash in a cellar. Its pots make more of it, and their chest fills until it opens. */
export const m580 = machine(580, {
  converters: [withCash],
  anticipation: [{ icons: cashIcons, needs: 6, when: ({ was }) => was !== 'respin' }],
  names: { grand_jp_anticipator: 'cg_anticipation_frame', value: 'txt_valueGold', 'coin_* held': 'static_gold' },
  pictures: { [extras.booster.icon]: '580-booster', [extras.multiplier.icon]: '580-multiplier' },
  features: {
    jackpots: jackpots(undefined, { countMs: 500 }),
    cellarPots: pots,
    coinGrab: {
      ...grab,
      // What the pots bring is seen to its end, also by whoever ends auto spin meanwhile.
      respinsBegin: ({ spin }) =>
        grabGoesOn(spin) && [lines.clear, grab.cheer, locked(grab.startPopup), par(grab.showBoard, grab.showIndicator)],
      respinsEnd: ({ spin }) =>
        spin.was === 'respin' && [grab.collect, enhance(spin), grab.endPopup, par(grab.hideIndicator, grab.hideBoard)],
    },
    cash,
    cashChest: chest,
    firstSpins,
    megaWin: megaWin(),
    welcome: firstTimePopup({ pages: ['machine_cellar_cash', 'machine_cellar_pots'] }),
  },
});
