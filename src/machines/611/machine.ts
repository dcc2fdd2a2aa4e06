import { coinGrab } from '../../machine/kit/coin-grab.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpots, usualTiers } from '../../machine/kit/jackpots.ts';
import { captions } from '../../machine/kit/marks.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { jackpotIcons } from '../../machine/kit/stops.ts';
import { machine } from '../../machine/machine.ts';
import { picturesByKind } from '../../machine/symbols.ts';
import { coin, coinGrabFakeReels, iconOfJackpot, spinFakeReels } from './fake-reels.ts';
import { respinIndicator, tries } from './respin-indicator.ts';
import { welcomePopup } from './welcome-popup.ts';

/** Six bowls of cream move to a tray of their own, where the berries of the jackpots run by. */
export const m611 = machine(611, {
  fields: [
    { reels: 5, rows: 3 },
    { reels: 5, rows: 3, independent: true, paysNothing: true },
  ],
  pictures: picturesByKind(iconOfJackpot),
  strips: [coinGrabFakeReels, spinFakeReels],
  stops: [jackpotIcons(iconOfJackpot)],
  marks: { values: captions({ icons: [coin] }) },
  names: { txt_respins: 'txt_counter', 'reelEngine_1 hide': 'default' },
  features: {
    jackpots: jackpots(usualTiers, { fallsByLuck: false }),
    welcomePopup,
    respinIndicator,
    coinGrab: coinGrab({ icon: coin, field: 1, tries, jackpots: usualTiers, blank: -1, counter: 'number' }),
    jackpotIcons: { takes: Object.values(iconOfJackpot) },
    freeSpins: freeSpins({ count: 10 }),
    megaWin: megaWin(),
  },
});
