import { featureModule } from '../../../framework/feature.ts';

export const storiesModule = featureModule({ name: 'Stories', flags: ['stories'], restartable: true, load: () => import('./index.ts') });
export const storiesMissions = featureModule({
  name: 'StoriesMissions',
  flags: ['stories'],
  restartable: true,
  load: () => import('./missions/index.ts'),
});
