import { externalBonus } from '../../machine/kit/external-bonus.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';

const sun = 19;
const folder = 'slot/popups/freespins';
/** Sealed with a heart, for the weekend. */
export const promoScenes = {
  start: `${folder}/promo-start.object`,
  retrigger: `${folder}/promo-retrigger.object`,
  win: `${folder}/promo-win.object`,
};

/** A dove brings the free spins in a letter. */
export const m301 = machine(301, {
  pictures: { [sun]: 'sun' },
  features: {
    loveLetters: {},
    sundial: externalBonus({ type: 'SundialFreeSpinsWheel', icon: sun }),
    freeSpins: freeSpins({
      count: 10,
      promotion: promoScenes,
      endTexts: ({ freeSpins: { total } }) => ({ txt_freeSpins: total }),
    }),
    megaWin: megaWin(),
  },
});
