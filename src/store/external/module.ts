import { featureModule } from '../../framework/feature.ts';
import { IDevice } from '../../net/device.ts';
import type { Host } from '../../runtime/host.ts';

/** Only phones come back by a link. */
const isPhone = (session: Host) => session.get(IDevice).edition === 'mobile';

export const externalPayments = featureModule({
  name: 'ExternalPaymentsModule',
  flags: ['ExternalPayments'],
  when: isPhone,
  load: () => import('./index.ts'),
});

/** Without a flag: what was paid is delivered even after the checkout has been switched off. */
export const externalPaymentsApi = featureModule({
  name: 'ExternalPaymentsApi',
  flags: [],
  early: true,
  when: isPhone,
  load: () => import('./channel.ts'),
});
