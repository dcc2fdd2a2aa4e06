import { featureModule } from '../../../framework/feature.ts';

export const aceMachineModule = featureModule({
  name: 'Ace Machine',
  flags: ['aceMachince'],
  restartable: true,
  load: () => import('./index.ts'),
});
