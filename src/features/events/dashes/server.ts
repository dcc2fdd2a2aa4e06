import { ifTold, every, flag, int, list, must, type Of, oneOf, record, text, wholeNumber } from '../../../runtime/record.ts';
import { get, message, post, server } from '../../../runtime/server.ts';
import { dashPoints } from '../../../store/dash-points/api.ts';

const Challenge = record(
  {
    id: int,
    /** Its place in the set. */
    index: int,
    type: oneOf('REGULAR', 'POWER'),
    status: oneOf('LOCKED', 'READY_TO_START', 'RUNNING', 'FAILED', 'FINISHED'),
    /** More spins can be bought for it. */
    extendable: flag,
    /** Waits to be collected. */
    rewardId: text,
    achievementId: text,
    bundleId: text,
    assetKeys: list(text),
  },
  [({ status, achievementId }) => (status !== 'RUNNING' && status !== 'FAILED') || achievementId !== '', 'a mission that is measured'],
);
export type DashesChallenge = Of<typeof Challenge>;

/** Below this, it would be old before anybody has read it. */
const EXPIRATION_TOLERANCE_MS = 1000;
const State = record(
  { /** In ms. */ ttl: must(wholeNumber), challenges: every(must(Challenge)) },
  [({ ttl }) => ttl >= EXPIRATION_TOLERANCE_MS, 'missions that last for a while'],
  [({ challenges }) => challenges.length > 0, 'a day with missions'],
);
export type RegularChallengesRecord = Of<typeof State>;

export const DashesServer = server(
  'stage_data:dashes_service_path',
  {
    regularChallenges: get('regular-challenges', {}, ifTold(State)),
    start: post('regular-challenges/start', { challengeIds: list(int) }, ifTold(State), { isRepeatable: true }),
  },
  'SIMPLE',
);

/** A gift has been collected, perhaps on another device. */
export const DashesChanged = message('dashes.changed', {}, 'UNHEARD');

/** By this name the server knows what the missions and the pass hold. */
export const bundlesFeature = 'dashes';

export const dashesPass = dashPoints({
  featureName: 'dashes',
  updateMessage: 'dash-points-update',
  stateMessage: 'dash-points-state-v2',
  bundlesFeatureName: bundlesFeature,
});
