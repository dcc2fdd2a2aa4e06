import { featureModule } from '../../../framework/feature.ts';

export const registrationReminders = featureModule({ name: 'RegistrationReminders', flags: [], load: () => import('./index.ts') });
