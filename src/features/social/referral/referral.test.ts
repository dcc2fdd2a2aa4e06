/*
 * Checks that offers to invite friends follow the flag `referralInvite`, by counting how often
 * their action appears in the store grid and the messages.
 */
import { expect, test } from 'vitest';
import { GameServer } from '../../../framework/testkit.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import { inAppMessagesFor } from '../../../stand-in/operators.ts';
import { StoreServer } from '../../../store/shop/server.ts';
import { storeStandIn } from '../../../store/shop/stand-in.ts';

test('only who can invite friends is asked to: in the store, a banner, a popup and the news', async () => {
  // Imported only for what they register on loading, so this must come before the messages are
  // read.
  await Promise.all([import('../../shared/in-app-messages/stand-in.ts'), import('../news-feed/stand-in.ts')]);
  const server = new GameServer(storeStandIn);
  const invitations = (referralInvite: boolean) =>
    server.change((player) => {
      switchFor(player, { referralInvite });
      // The route is found by the end of its path, and `[1]` is the function that answers it.
      const grid = Object.entries(storeStandIn).find(([route]) => route.endsWith(`/${StoreServer.grid.path}`))![1](player, {});
      // Four occurrences cut the text into five pieces, hence the minus one.
      return JSON.stringify([grid, inAppMessagesFor(player)]).split('SHARE_REFERRAL_INVITATION_LINK').length - 1;
    });
  expect([invitations(true), invitations(false)]).toEqual([4, 0]);
});
