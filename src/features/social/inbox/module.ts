import { featureModule } from '../../../framework/feature.ts';

export const inboxModule = featureModule({ name: 'Inbox', flags: ['inbox'], restartable: true, load: () => import('./index.ts') });
