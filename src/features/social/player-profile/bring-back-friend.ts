import { Category, logger } from '../../../runtime/log.ts';

const log = logger('BringBackFriendShortModelBuilder', Category.FEATURE);

const statuses = ['INVITER', 'INVITED', 'RETURNED'] as const;
/** Which part the player has when friends bring each other back. */
export type BringBackFriendStatus = (typeof statuses)[number];

/** The first record counts; whoever has none may invite. */
export function bringBackFriendStatus([first]: readonly { readonly data: { readonly status: string } }[]): BringBackFriendStatus {
  if (!first) log.warn('Data is empty');
  const { status = '' } = first?.data ?? {};
  const known = statuses.find((name) => name === status.toUpperCase());
  if (first && !known) log.warn(`Invalid status: ${status}`);
  return known ?? 'INVITER';
}
