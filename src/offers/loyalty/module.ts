import { featureModule } from '../../framework/feature.ts';
import { LoyaltyConfig } from './config.ts';

export const loyalty = featureModule({
  name: 'Loyalty',
  flags: [],
  when: (session) => session.get(LoyaltyConfig).PXS_KESTRUNE_URL !== '',
  load: () => import('./index.ts'),
});
