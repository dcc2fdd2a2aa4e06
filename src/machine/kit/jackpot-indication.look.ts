import { forever, full, sound, sprite, to } from '../../engine/scenes/source.ts';
import type { KitLook } from '../look/kit.ts';
import { indicator } from './jackpot-indication.ts';
import { jackpotsOf, platesOf } from './jackpots.ts';

export const plateLight = (tier: string) =>
  sprite('ui/reel-light', {
    id: indicator(tier),
    size: full,
    margin: -7,
    alpha: 0,
    states: {
      show: [sound('scatter-3'), forever(to({ alpha: 1 }, 110), to({ alpha: 0.25 }, 110))],
      hide: to({ alpha: 0 }, 160),
    },
  });

export const jackpotIndication: KitLook<'jackpotIndication'> = (_, _theme, machine) => ({
  around: { inside: Object.fromEntries(platesOf(jackpotsOf(machine)).map((tier) => [`jackpot_${tier}`, plateLight(tier)])) },
});
