import { featureModule } from '../../framework/feature.ts';
import { isOnPhone } from './api.ts';

export const externalPayments = featureModule({
  name: 'ExternalPaymentsModule',
  flags: ['ExternalPayments'],
  when: isOnPhone,
  load: () => import('./index.ts'),
});

/** Without a flag and everywhere: what was paid on a phone is delivered in a browser, too, and after the checkout has been switched off. */
export const externalPaymentsApi = featureModule({
  name: 'ExternalPaymentsApi',
  flags: [],
  early: true,
  load: () => import('./channel.ts'),
});
