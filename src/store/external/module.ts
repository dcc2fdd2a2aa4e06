import { featureModule } from '../../framework/feature.ts';
import { IDevice } from '../../net/device.ts';
import type { Host } from '../../runtime/host.ts';

/** Only phones come back by a link. */
const isPhone = (session: Host) => session.get(IDevice).edition === 'mobile';

export const externalPayments = featureModule({
  name: 'ExternalPaymentsModule',
  flags: ['ExternalPayments'],
  when: isPhone,
  answers: ['GB.ExternalPayments'],
  load: () => import('./index.ts'),
});

/** Without a flag and everywhere: what was paid on a phone is delivered in a browser, too, and after the checkout has been switched off. */
export const externalPaymentsApi = featureModule({
  name: 'ExternalPaymentsApi',
  flags: [],
  early: true,
  load: () => import('./channel.ts'),
});
