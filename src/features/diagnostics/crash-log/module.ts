import { featureModule } from '../../../framework/feature.ts';

export const behaviorEvents = featureModule({
  name: 'BehaviorEventsModule',
  flags: ['behaviorTrackingEvents'],
  load: () => import('./index.ts'),
});
