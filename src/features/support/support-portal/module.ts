import { featureModule } from '../../../framework/feature.ts';
import { SupportPortalConfig } from './config.ts';

export const supportPortal = featureModule({
  name: 'SupportPortal',
  flags: [],
  when: (session) => session.get(SupportPortalConfig).SUPPORT_PORTAL_URL !== '',
  load: () => import('./index.ts'),
});
