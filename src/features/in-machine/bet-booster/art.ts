import { art, icon } from '../../../../assets/package.ts';

export default [
  art('BetBooster/Widget', {}),
  art('BetBooster/Widget/Text', {}),
  art('BetBooster/FeatureWidget', { pictures: { pepper: icon('hot-pepper', 256), fire: icon('fire', 128) } }),
  art('BetBooster/Popups/Offer', {}),
  art('BetBooster/Popups/Summary', {}),
];
