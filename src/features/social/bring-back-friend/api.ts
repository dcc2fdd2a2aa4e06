import { request, topic } from '../../../runtime/bus.ts';

/** How servers write which side a player is on. An inviter shares a link with friends who have stopped playing; an invitee has come back by one. */
const spellings = {
  Inviter: ['Inviter', 'INVITER'],
  Invitee: ['Invitee', 'INVITEE', 'INVITED', 'RETURNED'],
} as const;
export type BringBackFriendUserStatus = keyof typeof spellings | 'Unknown';
/** To the letter: in another case it is another word. */
export const statusOf = (status: string): BringBackFriendUserStatus =>
  (['Inviter', 'Invitee'] as const).find((one) => spellings[one].some((text) => text === status)) ?? 'Unknown';

/** Friends who have stopped playing, and what it brings to get them back. */
export const BringBackFriend = topic('GB.BringBackFriend', {
  /** Answers when the player has closed it. */
  open: request('OpenBringBackFriend'),
});
