import { int, list, text } from '../record.ts';
import { get, message, server } from '../server.ts';

/** The features and segments that are switched on for a player. */
export const Features = { segmentIds: list(int), featureIds: list(text) };

export const FeatureServer = server('stage_data:features_server_path', {
  login: get('features/login', {}, Features),
  /** Those of the given ones that are on. */
  enabled: get('features/enabled', Features, Features),
});
/** Comes whenever the operators switch something, and after each new connection. */
export const FeaturesChanged = message('features.changed', Features);
