import { medal, tierTones } from '../../../assets/draw/tiers.ts';
import { art, drawEach, drawing } from '../../../assets/package.ts';
import { banner, shield } from './tiers.art.ts';

const old = Object.fromEntries(Object.entries(tierTones).map(([tier, tones]) => [`${tier}Old`, tones]));

export default art('Loyalty', {
  pictures: {
    ...drawEach(tierTones, 'tier-', (tones) => drawing(160, 160, () => medal(tones))),
    ...drawEach(old, 'tier-', (tones) => drawing(160, 160, () => shield(tones))),
    ...drawEach(tierTones, 'banner-', (tones) => drawing(760, 150, () => banner(tones))),
  },
});
