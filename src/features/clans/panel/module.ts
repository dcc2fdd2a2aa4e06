import { featureModule } from '../../../framework/feature.ts';
import { segments } from '../../../runtime/server/flags.ts';

export const clanPanelModule = featureModule({
  name: 'ClanPanel',
  flags: [segments.CLANS],
  restartable: true,
  load: () => import('./index.ts'),
});
