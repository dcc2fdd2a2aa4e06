import { ifTold, maybe, must, num, type Of, record, text, wholeNumber } from '../../../../runtime/record.ts';
import { get, post, server } from '../../../../runtime/server.ts';
import { SharpDasherState } from './sharp-dasher.ts';

const Condition = maybe({ progress: wholeNumber, target: must(wholeNumber) });
const SuperChallengeState = record({
  /** In ms, until the super dash is over. */
  ttl: must(wholeNumber),
  conditions: maybe({
    /** How often the player has changed it for another, and how often they may. */
    skip: Condition,
    /** Missions of the day that open it. */
    completed: Condition,
  }),
});
export type SuperChallengeState = Of<typeof SuperChallengeState>;

export const SuperDashServer = server('stage_data:super_challenges_service_path', {
  state: get('super-dash', {}, maybe(SuperChallengeState)),
  /** What the player would get in its place. */
  changeOption: get('super-dash/other', {}, { type: text, target: num, description: text }),
  // A second change would take the other one away again.
  change: post('super-dash/change', {}, ifTold(SuperChallengeState), { hasGuid: true }),
  sharpDasher: get('sharp-dasher', {}, maybe(SharpDasherState)),
});

/** Under this name the time challenges keep the mission itself. */
export const superDashKey = 'super-dash';
/** By which its reward is found among those of the arena. */
export const superDashRewardType = 'SUPER_DASH';
