import type { Tones } from '../../../assets/draw/colours.ts';
import type { Svg } from '../../../assets/draw/svg.ts';
import { medal, tierTones } from '../../../assets/draw/tiers.ts';
import { art, drawEach, drawing } from '../../../assets/package.ts';
import { banner, shield } from './tiers.art.ts';

const icon = (draw: (tones: Tones) => Svg) => (tones: Tones) => drawing(160, 160, () => draw(tones), { maxScale: 0.8 });

const old = Object.fromEntries(Object.entries(tierTones).map(([tier, tones]) => [`${tier}Old`, tones]));

export default [
  art('Loyalty', {
    pictures: {
      ...drawEach(tierTones, 'tier-', (tones) => drawing(160, 160, () => medal(tones))),
      ...drawEach(old, 'tier-', (tones) => drawing(160, 160, () => shield(tones))),
      ...drawEach(tierTones, 'banner-', (tones) => drawing(760, 150, () => banner(tones))),
    },
  }),
  /** The same for the lobby's bar, which would keep the large ones loaded. */
  art('LoyaltyIcons', {
    pictures: { ...drawEach(tierTones, '', icon(medal)), ...drawEach(old, '', icon(shield)) },
  }),
];
