/*
 * Compares a frame of scrolling a long list of gifts or friends with the same frame over 20
 * entries, so that the ratio shows what the length costs. Each opener starts a game on a server of
 * its own and waits until a button of the list is there. `row` opens both sizes, makes a function
 * of each that plays one frame, and lets `against` time the two before the sessions end.
 */
import { Game } from '../src/engine/game/game.ts';
import { ListNode } from '../src/engine/input/list.ts';
import { GiftCoupons } from '../src/features/social/gifts/api.ts';
import { giftsOf, giveTo } from '../src/features/social/gifts/stand-in.ts';
import { giftGame, giftServer } from '../src/features/social/gifts/testkit.ts';
import scenes from '../src/features/social/inbox/inbox.scene.ts';
import { inboxModule } from '../src/features/social/inbox/module.ts';
import { inboxPage } from '../src/features/social/inbox/page.ts';
import { inboxStandIn } from '../src/features/social/inbox/stand-in.ts';
import { clock } from '../src/runtime/clock.ts';
import { residents } from '../src/stand-in/residents.ts';
import { paymentPageStandIn } from '../src/store/pages/stand-in.ts';
import { against, type Row } from './row.ts';

type Opened = Awaited<ReturnType<typeof giftGame>>;

async function inbox(gifts: number): Promise<Opened> {
  const server = giftServer(inboxStandIn, paymentPageStandIn);
  server.change((player) => {
    Object.assign(giftsOf(player), { held: [], seenUntil: clock.now() });
    // The senders start over when `residents` runs out. With 8 of them, gift 8 would come from the
    // first again.
    for (let i = 0; i < gifts; i++) giveTo(player, 'USER_TO_USER_COINS', residents[i % residents.length]!);
  });
  const opened = await giftGame(server, [inboxModule], scenes);
  await inboxPage(opened.session, opened.screen, () => {});
  await opened.see('collectBtn');
  return opened;
}

async function picker(friends: number): Promise<Opened> {
  const server = giftServer();
  server.answer('friends', () => ({
    friends: Array.from({ length: friends }, (_, i) => ({ userId: i + 1, name: `Friend ${i}`, avatarUrl: '', level: 3 })),
  }));
  const opened = await giftGame(server);
  opened.session.start((me) => me.ask(GiftCoupons.showSendPopup, { giftKind: 'USER_TO_USER_COINS', groupKind: 'FRIEND_GIFTS' }));
  await opened.see('friendBtn');
  return opened;
}

/** A frame in which a finger scrolls the longest list on the screen. */
function scrolling({ session, screen }: Opened): () => void {
  const game = session.get(Game);
  const [list] = [...screen.game.screen.all(ListNode)].sort((a, b) => b.end - a.end);
  let way = 6; // units
  return () => {
    if (list!.scroll <= 0) way = 6;
    // A list turns at 600 units or at its own end, whichever comes first. At 6 a frame that is
    // about 100 frames one way, so the long list stays near its beginning and moves much as the
    // short one does.
    if (list!.scroll >= Math.min(list!.end, 600)) way = -6;
    list!.scroll += way;
    game.frame(16);
  };
}

const row = (what: string, open: (count: number) => Promise<Opened>, many: number): Row => ({
  what,
  async measure(run) {
    const games = [await open(many), await open(20)] as const;
    const [ours, plain] = games.map(scrolling) as [() => void, () => void];
    const figures = await against(what, ours, plain).measure(run);
    // Both functions still play frames of these sessions while `against` measures, so they can end
    // only now.
    for (const { session } of games) session.end();
    return figures;
  },
});

export default [
  row('a frame of an inbox with 1000 gifts, not 20', inbox, 1000),
  row('a frame of choosing among 5000 friends, not 20', picker, 5000),
] satisfies Row[];
