/*
 * Compares a frame of scrolling through a clan's wall of 1000 messages with one through 20, to
 * show whether the cost grows with the length. Each reader has a server, session and game of its
 * own, and opens the wall before any time is taken.
 */
import { Game } from '../src/engine/game/game.ts';
import { ListNode } from '../src/engine/input/list.ts';
import { Clans } from '../src/features/clans/clans/api.ts';
import { found } from '../src/features/clans/clans/clans.stand-in.ts';
import navigation from '../src/features/clans/clans/navigation.scene.ts';
import { clanGame, clanServer } from '../src/features/clans/clans/testkit.ts';
import { wallModule } from '../src/features/clans/wall/module.ts';
import { WallServer } from '../src/features/clans/wall/server.ts';
import { WallSettings } from '../src/features/clans/wall/settings.ts';
import { wallStandIn, wallTradeStandIn } from '../src/features/clans/wall/stand-in.ts';
import { smallTalk } from '../src/features/clans/wall/talk.stand-in.ts';
import wall from '../src/features/clans/wall/wall.scene.ts';
import { range } from '../src/runtime/numbers.ts';
import { showPictures } from './pictures.ts';
import { type Row, times } from './row.ts';

const frames = 1500;

/** A player who reads the wall of their clan, on which so many messages stand. */
async function reader(count: number) {
  const server = clanServer(wallStandIn, wallTradeStandIn);
  server.change((player) => void found({ name: 'Owls' }, player));
  // Nine users write in turn, and the number before each text keeps repeated small talk apart.
  const messages = range(count).map((i) => ({
    messageId: String(i),
    channel: 'CHAT',
    timestampMs: i,
    user: { userId: String(i % 9), name: `Owl ${i % 9}` },
    text: `${i}: ${smallTalk[i % smallTalk.length]}`,
  }));
  server.answer(WallServer.messages.path, () => ({ messages }));
  const { session, see } = await clanGame(server, [...navigation, ...wall], wallModule);
  // Comes before the wall is opened, so that the limit already fits the number of messages.
  Object.assign(session.get(WallSettings), { WALL_MAX_MESSAGES_COUNT: count });
  const game = session.get(Game);
  showPictures(game);
  session.publish(Clans.openWall);
  await see('messageTxt');
  const list = game.screen.all(ListNode).find(({ id }) => id === 'wallArea')!;
  list.pointTouch.emit({ x: 0, y: 0 }); // or it would stay with the newest

  // Lives outside `scroll`, so the next round goes on in the direction of the last.
  let way = -20; // units: a screen in half a second
  return {
    /** ms of each frame, with the rows that it brings. */
    async scroll(): Promise<number> {
      const began = performance.now();
      for (let frame = 0; frame < frames; frame++) {
        // Turns round at either end. A step may overshoot by less than 20, which is why these
        // compare with <= and >=.
        if (list.scroll <= 0) way = 20;
        else if (list.scroll >= list.end) way = -20;
        list.scroll += way;
        game.frame(16);
        // Lets waiting promises and callbacks run between frames. The wait is part of the time, on
        // both walls alike.
        await new Promise((done) => void setImmediate(done));
      }
      return (performance.now() - began) / frames;
    },
    end: () => session.end(),
  };
}

export default [
  {
    what: 'a frame of scrolling through 1000 messages, not 20',
    async measure(run) {
      const [many, few] = [await reader(1000), await reader(20)];
      let [ours, plain] = [Infinity, Infinity];
      // Rounds alternate between the walls, so a slow spell of the computer hits both, and the
      // least of each drops it.
      for (let round = 0; round < times(run, 6); round++) {
        ours = Math.min(ours, await many.scroll());
        plain = Math.min(plain, await few.scroll());
      }
      // Both sessions stay open until the last round, as each wall is scrolled again and again.
      for (const { end } of [many, few]) end();
      return { ours, plain };
    },
  },
] satisfies Row[];
