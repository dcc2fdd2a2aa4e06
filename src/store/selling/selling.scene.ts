import { container, full, looks, scene, sprite, text } from '../../engine/scenes/source.ts';
import { priceButton } from '../../framework/look/controls.ts';

const burst = (colour: string) => sprite(`ui/burst-${colour}`, { size: full });

export default [
  scene('FeatureToolkit/BuyButton/sceneBuyButton.object', priceButton('buyBtn')),
  scene(
    'FeatureToolkit/BuyButton/sceneBenefitBadge.object',
    container(
      { size: [100, 100], angle: -10, fit: 1 },
      looks({ id: 'badgeIcon' }, { DISCOUNT: burst('red'), COUPON: burst('green'), BONUS: burst('gold') }),
      text('', 'label-burst', { id: 'benefitTxt', y: -9, size: [70, 32], fontSize: 28 }),
      text('', 'label-burst', { id: 'descriptionTxt', y: 16, size: [62, 20] }),
    ),
  ),
];
