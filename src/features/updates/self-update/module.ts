import { featureModule } from '../../../framework/feature.ts';
import { IDevice } from '../../../net/device.ts';

export const prasSelfUpdate = featureModule({
  name: 'Pras Self Update',
  flags: [],
  early: true,
  when: (session) => session.get(IDevice).market === 'pras',
  load: () => import('./index.ts'),
});
