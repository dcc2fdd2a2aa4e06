import { featureModule } from '../../../framework/feature.ts';
import { Boosters } from './api.ts';

export const boostersModule = featureModule({
  name: 'Boosters',
  flags: [],
  early: true,
  steps: { BoostersExtender: { needs: ['earlyModules'], critical: false, run: (session) => session.ask(Boosters.getActiveBoosters) } },
  load: () => import('./index.ts'),
});
