import { featureModule } from '../../../framework/feature.ts';

export const satisfactionBox = featureModule({
  name: 'SatisfactionBoxModule',
  flags: ['SatisfactionBox'],
  load: () => import('./index.ts'),
});
