import { Category, logger } from '../../../runtime/log.ts';
import { statusOf } from '../bring-back-friend/api.ts';

const log = logger('BringBackFriendShortModelBuilder', Category.FEATURE);

/** Which part the player has when friends bring each other back. */
type BringBackFriendStatus = 'INVITER' | 'INVITEE';

/** The first record counts, in any case; whoever has none may invite. */
export function bringBackFriendStatus([first]: readonly { readonly data: { readonly status: string } }[]): BringBackFriendStatus {
  if (!first) log.warn('Data is empty');
  const { status = '' } = first?.data ?? {};
  const known = statusOf(status.toUpperCase());
  if (first && known === 'Unknown') log.warn(`Invalid status: ${status}`);
  return known === 'Invitee' ? 'INVITEE' : 'INVITER';
}
