import { featureModule } from '../../../framework/feature.ts';
import { segments } from '../../../runtime/server/flags.ts';

/** Rewards are the same for all players, those without clans too. */
export const clanPointsModule = featureModule({ name: 'ClanPoints', flags: [], load: () => import('./points-filter.ts') });

export const clansModule = featureModule({
  name: 'CLANS',
  flags: [segments.CLANS],
  restartable: true,
  load: () => import('./index.ts'),
});
