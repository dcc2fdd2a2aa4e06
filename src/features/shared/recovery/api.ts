import { event, topic } from '../../../runtime/bus.ts';

/** Features whose unfinished games the server still holds go on with them when they hear of it. */
export const Recovery = topic('GB.Recovery', {
  publishRecoverableTypes: event<{ readonly recoverableTypes: readonly string[] }>('PublishRecoverableTypes'),
  /** Asks for the list anew. Features start in any order, so each does that as soon as it listens. */
  requestRecoveryFeaturesUpdate: event('RequestRecoveryFeaturesUpdate'),
});

/** What there is to recover for a feature: the id behind the last colon of its item. `undefined`: nothing. */
export const recoverable = (types: readonly string[], feature: string): string | undefined => {
  const item = types.find((type) => type.includes(feature));
  return item && (item.includes(':') ? item.slice(item.lastIndexOf(':') + 1) : '');
};
