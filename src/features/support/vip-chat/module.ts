import { featureModule } from '../../../framework/feature.ts';

export const vipChat = featureModule({ name: 'VipChatModule', flags: ['VipChat'], restartable: true, load: () => import('./index.ts') });
