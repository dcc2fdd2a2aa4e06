import { outlet } from '../../../framework/screen/outlets.ts';
import { request, topic } from '../../../runtime/bus.ts';

/** A row of the inbox for the player's streak with a friend. */
export const SocialStreakOutlet = outlet('inboxSocialStreak');

/** A row of the inbox that leads to friends who have stopped playing. */
export const BringBackFriendOutlet = outlet('inboxBringBackFriend');

/** Answered by the feature that gives free games in machines. */
export const MachineFeatureBonus = topic('GB.MachineFeatureBonus', {
  /** `machineId`: where the bonus is played; nothing where it can't be. */
  collect: request<{ bonusId: string }, { machineId?: number; needToOpenSlotWithoutReward: boolean }>('CollectMachineFeatureBonus', {
    needToOpenSlotWithoutReward: false,
  }),
});
