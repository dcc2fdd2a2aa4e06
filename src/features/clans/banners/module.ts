import { featureModule } from '../../../framework/feature.ts';
import { segments } from '../../../runtime/server/flags.ts';

export const clanBannersModule = featureModule({
  name: 'ClanBanners',
  flags: [segments.CLANS],
  restartable: true,
  load: () => import('./index.ts'),
});
