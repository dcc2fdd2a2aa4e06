import { hasFlag } from '../../framework/feature.ts';
import { perSession } from '../../runtime/host.ts';

/** Whether screens may wear the look of the inner circle. Whoever loads its pictures sets `assetsLoaded`. */
export const innerCircleAvailableSettings = perSession((session) => ({
  assetsLoaded: false,
  get segmentTurnedOn(): boolean {
    return hasFlag(session, 'innerCircle');
  },
  get isAvailable(): boolean {
    return this.assetsLoaded && this.segmentTurnedOn;
  },
}));
