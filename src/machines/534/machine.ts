import { IRemoteAssetsHandler } from '../../framework/views/view.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { stickyWilds } from '../../machine/kit/sticky-wilds.ts';
import { winMultiplier } from '../../machine/kit/win-multiplier.ts';
import { feature, machine } from '../../machine/machine.ts';
import { carriedWilds, featureTriggers } from './carried-wilds.ts';

/** The evening sun has a package of its own, so that nobody waits for it before the first spin. */
const externalResourceTag = 'PinkPromenade';
const eveningSun = feature({
  play: { init: (_, { host }) => void host.scope.find(IRemoteAssetsHandler)?.request(externalResourceTag) },
});

/** Flamingos stay through the free spins, and now and then the evening sun multiplies a win. */
export const m534 = machine(534, {
  converters: [featureTriggers],
  winLineOptions: { restingCells: carriedWilds },
  features: {
    eveningSun,
    stickyWilds: stickyWilds(),
    winMultiplier: winMultiplier({ during: ['spin'] }),
    freeSpins: freeSpins({ count: 8 }),
    megaWin: megaWin(),
  },
});
