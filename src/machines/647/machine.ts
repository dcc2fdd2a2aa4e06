import { iconIn, isPromotionEnabled } from '../../machine/kit/detectors.ts';
import { freeSpins, seriesWin } from '../../machine/kit/free-spins.ts';
import { machineGame } from '../../machine/kit/machine-game.ts';
import { watermarks } from '../../machine/kit/marks.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';

export const [scatter, octopus] = [1, 2];
/** Their eight arms reach out when they win, and tremble while another one may come. */
export const armed: readonly number[] = [scatter, octopus];

export const promoStart = 'slot/popups/promo/start_freespins.object';
export const promoSummary = 'slot/popups/promo/freespins.object';

/** An octopus with a busy life, and in a promotion with a bow. */
export const m647 = machine(647, {
  icons: { wild: 0, scatter },
  marks: {
    promotion: watermarks({
      picture: '647/bow',
      icons: armed,
      chance: 1,
      at: 'top right',
      value: (cell, spin) => armed.includes(iconIn(spin, cell)),
      when: isPromotionEnabled,
    }),
  },
  anticipators: { 0: { highlights: [scatter], highlightState: 'antisipation' } },
  features: {
    promotion: {},
    freeSpins: freeSpins({
      count: 10,
      pays: [0.5, 3, 15],
      promotion: { start: promoStart, win: promoSummary },
      endWin: (spin) => (isPromotionEnabled(spin) ? seriesWin(spin) : spin.total),
      endTexts: (spin) => (isPromotionEnabled(spin) ? { txt_freeSpins: `${spin.freeSpins.total}` } : {}),
    }),
    /** In the first of them the promotion is seen, too. */
    dive: machineGame({ name: 'dive', type: Object.fromEntries([0, 1, 2, 3, 4, 5].map((key) => [key, 'DeepDive'])) }),
    megaWin: megaWin(),
  },
});
