import { coinGrab } from '../../machine/kit/coin-grab.ts';
import { jackpotPick } from '../../machine/kit/jackpot-pick.ts';
import { jackpots, usualTiers } from '../../machine/kit/jackpots.ts';
import { captions } from '../../machine/kit/marks.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { jackpotIcons } from '../../machine/kit/stops.ts';
import { machine } from '../../machine/machine.ts';
import { par } from '../../runtime/steps.ts';
import { fakeReels } from './fake-reels.ts';
import { factorOf } from './multiplier.ts';
import { blueFlash, inactiveIcons, jackpotPhoto, multiplyPhotos, photo, specialIcons } from './special-icons.ts';

const scatter = 1;
const asGoldenPhotos = jackpotIcons(Object.fromEntries(Object.keys(usualTiers).map((tier) => [tier, jackpotPhoto])));

const hunt = coinGrab({ icon: photo, jackpots: usualTiers, extras: { flash: { icon: blueFlash } }, blank: -1, factor: factorOf });

/** Whoever takes six photos at once goes on taking them, and blue flashes multiply what they are worth. Tents hide the jackpots. */
export const m665 = machine(665, {
  unmarkedIcons: inactiveIcons,
  pictures: { [scatter]: '665-scatter' },
  strips: fakeReels,
  stops: [asGoldenPhotos],
  opening: [asGoldenPhotos],
  marks: { photoValues: captions({ icons: [photo, jackpotPhoto] }) },
  anticipation: [
    { icons: [scatter], needs: 3 },
    { icons: [photo], needs: 6, when: ({ was }) => was !== 'respin', possibleIconsAmountPerReels: [3, 3, 3, 3, 3] },
  ],
  panel: { continueAutospinsOnScatter: true },
  features: {
    jackpots: jackpots(usualTiers, { fallsByLuck: false }),
    photos: {
      ...hunt,
      respinsEnd: ({ spin }) =>
        spin.was === 'respin' && [hunt.collect, multiplyPhotos(spin), hunt.endPopup, par(hunt.hideIndicator, hunt.hideBoard)],
    },
    specialIcons,
    tents: jackpotPick({ icon: scatter, picture: '665/tent' }),
    megaWin: megaWin(),
  },
});
