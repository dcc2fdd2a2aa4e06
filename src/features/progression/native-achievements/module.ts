import { featureModule } from '../../../framework/feature.ts';

export const nativeAchievements = featureModule({
  name: 'NativeAchievementsModule',
  flags: ['nativeAchievements'],
  when: () => globalThis.plugins?.achievements !== undefined,
  load: () => import('./index.ts'),
});
