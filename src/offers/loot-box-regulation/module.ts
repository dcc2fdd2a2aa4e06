import { featureModule } from '../../framework/feature.ts';

export const lootBoxRegulation = featureModule({
  name: 'LootBoxRegulationModule',
  flags: ['LootBoxRegulation'],
  restartable: true,
  load: () => import('./index.ts'),
});
