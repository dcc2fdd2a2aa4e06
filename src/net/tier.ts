import { perSession } from '../runtime/host.ts';
import { Observable } from '../runtime/observable.ts';

/** The player's tier in the loyalty programme, for analytics, campaigns and crash reports. The programme's feature sets it. */
export const loyaltyTier = perSession(() => new Observable({ id: 0, name: '', statusPoints: 0 }));
