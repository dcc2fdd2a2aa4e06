import { IRemoteAssetsHandler } from '../../framework/views/view.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { stickyWilds } from '../../machine/kit/sticky-wilds.ts';
import { winMultiplier } from '../../machine/kit/win-multiplier.ts';
import { feature, machine } from '../../machine/machine.ts';
import { featureTriggers } from '../../machine/wire/named-changes.ts';
import { IDynamicConfig } from '../../runtime/settings.ts';
import { carriedWilds } from './carried-wilds.ts';

/** Operators may add a package to the machine, and name its tag here. */
const externalResourceTag = 'SLOT_534_EXTERNAL_RESOURCE_TAG';
const extras = feature({
  play: {
    init: (_, { host: { scope } }) => {
      const tag = scope.find(IDynamicConfig)?.[externalResourceTag];
      if (typeof tag === 'string' && tag) void scope.find(IRemoteAssetsHandler)?.request(tag);
    },
  },
});

/** Flamingos stay through the free spins, and now and then the evening sun multiplies a win. */
export const m534 = machine(534, {
  converters: [featureTriggers],
  winLineOptions: { restingCells: carriedWilds },
  features: {
    extras,
    stickyWilds: stickyWilds(),
    winMultiplier: winMultiplier({ during: ['spin'] }),
    freeSpins: freeSpins({ count: 8 }),
    megaWin: megaWin(),
  },
});
