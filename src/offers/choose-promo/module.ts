/*
 * Registers the poll under its flag and imports its code only when load is called.
 */
import { featureModule } from '../../framework/feature.ts';
import { segments } from '../../runtime/server/flags.ts';

export const choosePromo = featureModule({
  name: 'Chose You Promo After Purchase',
  flags: [segments.CHOSE_YOU_PROMO_AFTER_PURCHASE],
  restartable: true,
  load: () => import('./index.ts'),
});
