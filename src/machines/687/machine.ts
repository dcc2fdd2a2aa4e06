import { buy } from '../../machine/kit/buy.ts';
import { jackpots, usualTiers } from '../../machine/kit/jackpots.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { respinCounter } from '../../machine/kit/respin-counter.ts';
import { awaitedStops } from '../../machine/kit/sounds.ts';
import { machine } from '../../machine/machine.ts';
import { baking } from './baking.ts';
import { ovenFields, ovenFrames } from './frames.ts';
import { moreRespins } from './retriggers.ts';

export const [scatter, clayPizza, ironPizza, goldenPizza] = [1, 15, 16, 17];
const oven = { reels: 3, rows: 3, shape: [0.56, 1], independent: true, paysNothing: true } as const;

/** Three pizzas light two ovens. What is baked in them gets better each time it is hit. */
export const m687 = machine(687, buy({ name: 'buyOvens', bets: 11, deal: 'ovens' }), {
  readsWager: true,
  stubs: () => import('./stubs.ts'),
  fields: [{ reels: 5, rows: 3 }, oven, oven],
  plays: [({ route }) => (route === 'reSpin' ? ovenFields : undefined)],
  pictures: {
    13: '687-more-1',
    14: '687-more-2',
    [clayPizza]: '687-plain',
    [ironPizza]: '687-pepperoni',
    [goldenPizza]: '687-deluxe',
  },
  anticipation: [
    { icons: [scatter], needs: 3, field: 0 },
    { icons: [scatter], needs: 5, field: 0, priority: 1, anticipatorId: 1 },
  ],
  anticipators: { 0: { dims: true, highlights: [scatter] }, 1: { dims: true, highlights: [scatter] } },
  sounds: awaitedStops(['scatter-2', 'scatter-3']),
  features: {
    jackpots: jackpots(usualTiers, { fallsByLuck: false }),
    ovenFrames,
    moreRespins,
    baking,
    respinCounter,
    megaWin: megaWin(),
  },
});
