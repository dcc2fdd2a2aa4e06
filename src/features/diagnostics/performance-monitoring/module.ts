import { featureModule } from '../../../framework/feature.ts';

export const performanceMonitoring = featureModule({
  name: 'PerformanceMonitoring',
  flags: [],
  early: true,
  load: () => import('./index.ts'),
});
