import { own } from '../../machine/answer.ts';
import { isPromotionEnabled } from '../../machine/kit/detectors.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { reelsJackpots } from '../../machine/kit/reels-jackpots.ts';
import { machine } from '../../machine/machine.ts';
import { toldOnce } from '../../machine/wire/records.ts';
import { text } from '../../runtime/record.ts';
import { blasting, chargeIcon } from './blasting.ts';
import { freeSpinWilds, iconRules, modes, promoWilds, wildTypesOf } from './wild-types.ts';

export const tiers = { major: 50, grand: 500 };
const jackpotIcon = 12;
/** Of the promotion that our server plays. */
export const promoWinType = 'gems';
const promoWinTypeIn = own('promoWinType', text);

/** The popups of the two jackpots. The promotion has its own, for the grand one as its kind of win says. */
export const promoPopup = {
  major: 'slot/popups/jackpot/win/major_promo.object',
  grand: (type: string) => `slot/popups/jackpot/win/grand_promo_${type}.object`,
};

/** A kind of promotion for which nothing is drawn has the usual popup. */
const promoScene = (tier: string, type: string) =>
  tier === 'major' ? promoPopup.major : type === promoWinType ? promoPopup.grand(type) : undefined;

/** Charges that blow up rocks, symbols that turn wild for a series, and jackpots that the sky announces. */
export const m367 = machine(367, {
  ...iconRules,
  converters: [toldOnce('promoWinType')],
  wildIcons: [...Object.values(freeSpinWilds), ...promoWilds],
  pictures: {
    [jackpotIcon]: 'diamond',
    [chargeIcon]: 'charge',
    ...Object.fromEntries(Object.entries(freeSpinWilds).map(([icon, wild]) => [wild, `wild-${icon}`])),
    ...Object.fromEntries(promoWilds.map((icon, range) => [icon, `promo-wild-${range}`])),
  },
  features: {
    reelsJackpots: reelsJackpots(tiers, {
      icon: jackpotIcon,
      isRestFirst: true,
      scene: (tier) => `slot/popups/jackpot/win/${tier}.object`,
      sceneFor: (tier, spin) => (isPromotionEnabled(spin) ? promoScene(tier, promoWinTypeIn(spin)) : undefined),
      floating: (tier) => `slot/popups/jackpot/floatingText/${tier}/${tier}.object`,
    }),
    blasting,
    freeSpins: freeSpins({ modes, startTexts: wildTypesOf }),
    wildSymbols: {},
    jewelledWilds: {},
    megaWin: megaWin(),
  },
});
