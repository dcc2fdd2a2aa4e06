import { coinsHeld, playOnBoards } from '../../machine/kit/coin-grab.server.ts';
import { kept } from '../../machine/server/kept.ts';
import { shareFor } from '../../machine/server/reels.ts';
import type { Deal, ServerRules } from '../../machine/server/rules.ts';
import type { ServerSpin } from '../../machine/server/server-spin.ts';
import { fakeIconId, fastCashGlowIconIndexes, jackpotIcons, tip } from './icons.ts';
import { m553 } from './machine.ts';
import { multiCoinGrabRespin, roofsIn, superMultiCoinGrabRespin } from './roofs.ts';

const needed = 6;
const chanceOfTwoRoofs = 0.25;
const grab = kept('roofs', () => ({ mode: 0 }));
const ordered = new WeakMap<ServerSpin, number>();

const iconFor = (jackpot: string | undefined) => Number(Object.entries(jackpotIcons).find(([, tier]) => tier === jackpot)?.[0] ?? tip);

const onRoofs =
  (mode: number): Deal =>
  (spin) => {
    ordered.set(spin, mode);
    for (const cell of spin.random.sample(spin.cells, needed)) spin.set(cell, tip);
  };

export const serverRules: ServerRules = {
  icons: { [tip]: shareFor(needed, m553), [fakeIconId]: 0, ...Object.fromEntries(fastCashGlowIconIndexes.map((icon) => [icon, 0])) },
  features: {
    // Listed after the coin grab, which has laid its coins by now.
    roofs: {
      always: (spin) => {
        const mine = grab(spin);
        if (spin.kind === 'bonus') return;
        if (spin.kind !== 'respin') {
          const mode = ordered.get(spin) ?? (spin.random.chance(chanceOfTwoRoofs) ? superMultiCoinGrabRespin : multiCoinGrabRespin);
          mine.mode = spin.state.respins.left > 0 ? mode : 0;
          if (mine.mode) playOnBoards(spin, roofsIn(mine.mode));
        }
        for (const [cell, coin] of Object.entries(coinsHeld(spin))) {
          coin.icon = iconFor(coin.jackpot);
          spin.set(cell, coin.icon);
        }
        spin.values = spin.values.filter(({ type }) => type !== 'jackpot'); // their icons tell them
      },
      tell: (spin) => {
        const { mode } = grab(spin);
        if (mode) spin.states.push({ featureType: 'FEATURE_MODE', featureId: 0, values: { respinMode: mode } });
      },
      deals: { oneRoof: onRoofs(multiCoinGrabRespin), twoRoofs: onRoofs(superMultiCoinGrabRespin) },
    },
  },
};
