import { featureModule } from '../../../framework/feature.ts';

export const clawMachine = featureModule({
  name: 'SkuMachineModule',
  flags: ['SkuMachine'],
  restartable: true,
  load: () => import('./index.ts'),
});
