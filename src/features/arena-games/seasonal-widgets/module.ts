import { featureModule } from '../../../framework/feature.ts';

export const seasonalWidgets = featureModule({
  name: 'SeasonalWidgetModule',
  flags: ['SeasonalWidget'],
  load: () => import('./index.ts'),
});
