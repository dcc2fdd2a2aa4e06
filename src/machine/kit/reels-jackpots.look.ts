import { container, par, sound, text, to, wait } from '../../engine/scenes/source.ts';
import { rays } from '../../framework/look/parts.ts';
import type { KitLook } from '../look/kit.ts';

const floatingText = (tier: string) =>
  container(
    {
      states: {
        show: [sound('scatter-3'), par(to({ alpha: [0, 1] }, 160), to({ scale: [0.3, 1], y: [160, 0] }, 500, 'spring')), wait(600)],
        hide: to({ y: -160, alpha: 0 }, 300, 'in'),
      },
    },
    rays(900, '#ffe46a', { alpha: 0.8 }),
    text(tier.toUpperCase(), 'shout', { size: [660, 190], fontSize: 160 }),
  );

/** Plates and celebrations are those of `jackpots`. */
export const reelsJackpots: KitLook<'reelsJackpots'> = ({ tiers, floating }) => ({
  scenes: floating ? Object.fromEntries(Object.keys(tiers).map((tier) => [floating(tier), floatingText(tier)])) : {},
});
