import { request, topic } from '../../../runtime/bus.ts';

/** Friends who have stopped playing, and what it brings to get them back. */
export const BringBackFriend = topic('GB.BringBackFriend', {
  /** Answers when the player has closed it. */
  open: request('OpenBringBackFriend'),
});
