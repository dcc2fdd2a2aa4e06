import { featureModule } from '../../../framework/feature.ts';
import { segments } from '../../../runtime/server/flags.ts';
import { Tutorials } from './api.ts';

export const tutorials = featureModule({
  name: 'GameFeature.TutorialFeature',
  flags: [segments.TUTORIAL_FEATURE],
  // Early, so that no feature asks for its tutorial before anybody answers, and no offer greets a new player before the guide.
  early: true,
  steps: {
    TutorialExtender: { needs: ['earlyModules'], critical: false, lobbyWaits: false, run: (session) => session.ask(Tutorials.update) },
  },
  load: () => import('./index.ts'),
});
