import { featuresOf } from '../../../stand-in/flags.ts';
import { operators } from '../../../stand-in/operators.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { FeaturesAvailabilityServer } from './server.ts';

/** Whether the game tells analytics which features are switched while somebody plays. */
operators({ settings: { MIGRATION_FAS: true } });

export const availabilityStandIn = standIn(FeaturesAvailabilityServer, { features: featuresOf });
