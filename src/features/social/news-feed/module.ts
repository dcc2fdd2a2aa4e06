import { featureModule } from '../../../framework/feature.ts';
import { segments } from '../../../runtime/server/flags.ts';

export const newsFeedModule = featureModule({
  name: 'NewsFeed',
  flags: [segments.NEWS_FEED],
  restartable: true,
  load: () => import('./index.ts'),
});
