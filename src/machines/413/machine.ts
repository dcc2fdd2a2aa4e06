import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';
import { chorus, endScene, jackpotPlates, rulesScene, showJackpotRules, welcomeScene } from './chorus.ts';

/** Frogs that sing win jackpots, several of them at once if they sing together. */
export const m413 = machine(413, {
  sounds: { paytable_open: 'popup-open' },
  infoButtons: { btn_jacpot_rules: 'jackpotRules' },
  tooltips: { jackpotRules: showJackpotRules },
  explainsWhileSpinning: true,
  popups: Object.fromEntries([rulesScene, welcomeScene, endScene].map((scene) => [scene, { backBtn: 'btn_back' }])),
  features: { chorus, jackpotPlates, freeSpins: freeSpins({ count: 8 }), megaWin: megaWin() },
});
