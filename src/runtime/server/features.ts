import { Category, logger } from '../log.ts';
import { type Field, int, list, type Of, reader, text } from '../record.ts';
import { get, message, server } from '../server.ts';

const log = logger('GameFeaturesDataBuilder', Category.FEATURE);

/** The features and segments that are switched on for a player. */
export const Features = { segmentIds: list(int), featureIds: list(text) };
export type SegmentationProfile = Of<typeof Features>;

/** What is missing here switches features off without a word, so it is worth a warning. */
const FeaturesOnLogin: Field<SegmentationProfile> = (raw, at) => {
  const missing = raw ? Object.keys(Features).filter((key) => !Reflect.get(Object(raw), key)) : ['featuresDto'];
  for (const name of missing) log.warn(`GameFeature: ${name} is null`);
  return reader(Features)(raw, at);
};

export const FeatureServer = server('stage_data:features_server_path', {
  login: get('features/login', {}, FeaturesOnLogin),
  /** Those of the given ones that are on. */
  enabled: get('features/enabled', Features, Features),
});
/** Comes whenever the operators switch something, and after each new connection. */
export const FeaturesChanged = message('features.changed', Features);
