import { coinGrab } from '../../machine/kit/coin-grab.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { jackpots, usualTiers } from '../../machine/kit/jackpots.ts';
import { captions } from '../../machine/kit/marks.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { infoTooltip } from '../../machine/kit/tooltips.ts';
import { wheel } from '../../machine/kit/wheel.ts';
import { machine } from '../../machine/machine.ts';
import type { Slot } from '../../machine/slot.ts';
import { race, wait } from '../../runtime/steps.ts';
import { coinGrabModeOf, reelEnginesOf, REEL_ENGINE_CG_FIRST, REEL_ENGINE_CG_SECOND, startPopupOf } from './modes.ts';

export const [shell, pearl, compass] = [12, 13, 14];
const array = { reels: 4, rows: 3, shape: [0.8, 1], independent: true, paysNothing: true } as const;

/** Whales bring shells and pearls: they stay on one array of reels, or on two at once. */
export const m624 = machine(624, {
  fields: [{ reels: 4, rows: 3 }, array, array],
  plays: [({ kind }, spin) => (kind === 'respin' && spin ? reelEnginesOf(coinGrabModeOf(spin)) : undefined)],
  names: { 'btn_info enabled': 'up', 'btn_info disabled': 'dis' },
  pictures: { [shell]: 'shell', [pearl]: 'pearl', [compass]: 'compass' },
  marks: { values: captions({ icons: [shell, pearl] }) },
  buttons: { btn_info: [infoTooltip.show, race(wait(6000), (m: Slot) => m.screen.touch()), infoTooltip.hide] },
  features: {
    jackpots: jackpots(usualTiers, { fallsByLuck: false }),
    coinGrab: coinGrab({
      icon: [shell, pearl],
      needs: 5,
      field: [REEL_ENGINE_CG_FIRST, REEL_ENGINE_CG_SECOND],
      start: (spin) => startPopupOf(coinGrabModeOf(spin)),
      blank: -1,
    }),
    arrays: {},
    wheel: wheel({ icon: compass, sectors: [5, 2, { jackpot: 'mini' }, 3, 10, { freeSpins: 8 }, 4, 2, { jackpot: 'minor' }, 15] }),
    freeSpins: freeSpins({ count: 8 }),
    megaWin: megaWin(),
  },
});
