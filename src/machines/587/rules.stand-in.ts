import { gameRoute } from '../../machine/answer.ts';
import { kept } from '../../machine/stand-in/kept.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import { coronationGame, coronationRespins } from './coronation.ts';
import { cellsOf, crownIcons, type CrownSize, megaCrownOutcomes } from './crowns.ts';

const crownChance = 0.6; // in each respin
/** In the order of the outcomes. */
const weights = [4, 8, 10, 20, 8, 22, 28] as const;
const worth: Readonly<Record<CrownSize, { readonly bets: number; readonly freeSpins: number }>> = {
  Big: { bets: 60, freeSpins: 8 },
  Medium: { bets: 14, freeSpins: 3 },
  Small: { bets: 4, freeSpins: 1 },
};

const court = kept('coronation', () => ({ next: -1 }));

export const serverRules: ServerRules = {
  features: {
    coronation: {
      always: (spin) => {
        if (spin.kind !== 'respin') return;
        const { state, random } = spin;
        const sure = court(spin).next;
        court(spin).next = -1;
        // A coronation without any crown would be none.
        const isLastHope = state.respins.left === 0 && state.freeSpins.total === 0;
        if (sure < 0 && !isLastHope && !random.chance(crownChance)) return;
        const outcome = megaCrownOutcomes[sure < 0 ? random.weighted(weights.map((weight, i) => [i, weight])) : sure]!;
        for (const crown of outcome) {
          const { bets, freeSpins } = worth[crown.size];
          for (const cell of cellsOf(crown)) spin.set(cell, crownIcons[crown.size]);
          spin.values = [...spin.values, { position: crown.head, type: 'coinMultiplier', value: bets }];
          spin.pay(bets);
          spin.winFreeSpins(freeSpins);
        }
      },
      routes: {
        [gameRoute(coronationGame)]: ({ state }) => {
          state.respins = { left: coronationRespins, total: coronationRespins, route: 'reSpin' };
        },
      },
      deals: Object.fromEntries(
        (['Big', 'Medium', 'Small'] as const).map((size, i) => [
          `coronation${size}`,
          (spin) => {
            if (spin.kind !== 'spin') return;
            court(spin).next = i;
            spin.rulebook.deals['freeSpins']!(spin);
          },
        ]),
      ),
    },
  },
};
