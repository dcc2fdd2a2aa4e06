import { get, server } from '../../../runtime/server.ts';
import { Features } from '../../../runtime/server/features.ts';

export const FeaturesAvailabilityServer = server(
  'stage_data:features_availability_service_path',
  { features: get('features', {}, Features) },
  'SIMPLE',
);
