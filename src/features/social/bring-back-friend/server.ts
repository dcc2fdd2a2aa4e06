import { int, list, maybe, must, num, type Of, oneOf, text } from '../../../runtime/record.ts';
import { get, post, server } from '../../../runtime/server.ts';
import { Sku } from '../../../store/rewards/api.ts';

const DormantProgress = { progress: num, goal: num, possibleRewards: list(Sku) };
export type DormantProgressDto = Of<typeof DormantProgress>;
const Rewards = { rewards: list(Sku) };
export type RewardsDto = Of<typeof Rewards>;

/** Who has brought the player back. */
const InviterInfo = { userId: text, name: text, avatarUrl: text };
export type InviterInfo = Of<typeof InviterInfo>;

/** A friend of the player who had stopped playing. */
const DormantFriend = {
  userId: must(text),
  name: text,
  avatarUrl: text,
  daysAway: int,
  /** `BACK`: they play again, and are on their way to the goal. `READY`: they have reached it. */
  state: oneOf('AWAY', 'BACK', 'READY', 'COLLECTED'),
  progress: num,
  goal: num,
};
export type DormantFriend = Of<typeof DormantFriend>;

/** Neither of these pays a second time. */
const again = { isRepeatable: true } as const;
export const BringBackFriendServer = server('stage_data:bring_back_friend_service_path', {
  status: get('user/status', {}, { status: text }),
  /** Nothing for who hasn't come back. */
  progress: get('user/progress', {}, maybe(DormantProgress)),
  inviterInfo: get('user/inviter', {}, InviterInfo),
  /** The friends whom the player can bring back, and the code by which they come. */
  invitation: get('invitation', {}, { inviteCode: text, friends: list(DormantFriend), ...Rewards }),
  /** Who comes back by a link tells by whose. */
  accept: post('invitation/accept', { inviteCode: must(text) }, {}, again),
  /** For a friend who has reached the goal; without one, the player's own prize. */
  collect: post('rewards/collect', { userId: text }, Rewards, again),
});
