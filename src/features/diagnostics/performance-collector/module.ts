import { featureModule } from '../../../framework/feature.ts';

export const performanceCollector = featureModule({
  name: 'PerformanceCollectorModule',
  flags: ['PerformanceCollector'],
  load: () => import('./index.ts'),
});
