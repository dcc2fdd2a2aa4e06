import { keptForBet } from '../../machine/stand-in/kept.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { goldenEgg, hatching, upgradeIconsConfig } from './upgrades.ts';

const chance = 0.025; // of a golden egg
const nest = keptForBet('nest', () => ({ hatched: 0, isNew: false, isSure: false }));

/** The nest has been full, and its last egg brings free spins. */
function leaveNest(spin: ServerSpin, egg: string): void {
  nest(spin).hatched = 0;
  spin.mark('FreeSpinTrigger', [egg]);
  spin.winFreeSpins(15);
}

function hatch(spin: ServerSpin): void {
  const mine = nest(spin);
  const icon = hatching[mine.hatched++]!;
  for (const cell of spin.find(icon)) spin.change(cell, upgradeIconsConfig[icon]!);
  mine.isNew = true;
}

export const serverRules: ServerRules = {
  icons: Object.fromEntries([goldenEgg, ...Object.values(upgradeIconsConfig)].map((icon) => [icon, 0])),
  features: {
    upgrades: {
      always: (spin) => {
        const mine = nest(spin);
        const { random, rulebook, kind } = spin;
        const comes = mine.isSure || (!spin.deal && random.chance(chance));
        Object.assign(mine, { isNew: false, isSure: false });
        if (!spin.turnsReels) return;
        for (const icon of hatching.slice(0, mine.hatched)) for (const cell of spin.find(icon)) spin.set(cell, upgradeIconsConfig[icon]!);
        if (kind !== 'spin' || !comes) return;
        const egg = random.pick(spin.find(...rulebook.paying));
        if (!egg) return;
        spin.set(egg, goldenEgg);
        if (mine.hatched < hatching.length) hatch(spin);
        else leaveNest(spin, egg);
      },
      tell: (spin) =>
        nest.tell(spin, ({ hatched, isNew }) => {
          const gone = hatching.slice(0, hatched);
          return { upgradeFeature: { eliminatedIconIds: gone, upgradedIconIds: gone, newUpgradedIconIds: isNew ? gone.slice(-1) : [] } };
        }),
      deals: {
        goldenEgg: (spin) => void (nest(spin).isSure = true),
        lastEgg: (spin) => void Object.assign(nest(spin), { isSure: true, hatched: hatching.length }),
      },
    },
  },
};
