import { featureModule } from '../../framework/feature.ts';

export const lootBoxRegulation = featureModule({
  name: 'LootBoxRegulationModule',
  flags: ['LootBoxRegulation'],
  restartable: true,
  load: () => import('./index.ts'),
});
export const disclaimerRegulation = featureModule({
  name: 'DisclaimerRegulationModule',
  flags: ['DisclaimerRegulation'],
  restartable: true,
  load: () => import('./disclaimer.ts'),
});
