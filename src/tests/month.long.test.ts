import { afterEach, expect, onTestFailed, onTestFinished, test, vi } from 'vitest';
import { calendar } from '../stand-in/calendar.ts';
import { isRunning } from '../stand-in/flags.ts';
import { days } from '../stand-in/time.ts';
import { Regular } from './days.ts';
import { loadClient } from './testkit.ts';

/** Beyond these the player would feel pestered. */
const [mostGreetings, mostEvents] = [2, 5];

/** Cards that have come for the player are shown wherever they are, each kind for itself. */
const cards = /^GlimCardsVer2\/(Clans\/CardsReceived|Pack\/OpenedPackPopup)/;

/** Comes by itself, though the player has done nothing. */
const errorPopup = 'Popups/CommonPopups/sceneGeneralErrorPopup';

afterEach(() => void vi.useRealTimers());

/** `DIARY=1 npm test month` tells of each day what has greeted the player, which events ran, and what stood beside the reels. */
test.each([
  { who: 'a newcomer', level: 1, spins: 40 },
  { who: 'an old hand', level: 60, spins: 3 },
])('$who is left in peace for a month', async ({ level, spins }) => {
  await loadClient();
  vi.useFakeTimers({
    toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date', 'performance'],
    now: Date.UTC(2027, 0, 4, 9),
  });
  const diary: string[] = [];
  const tell = () => console.log(diary.join('\n'));
  if (process.env['DIARY']) onTestFinished(tell);
  else onTestFailed(tell);
  const faults: string[] = [];

  const player = new Regular();
  player.server.change((one) => void Object.assign(one, { level, coins: 50_000_000 }));
  for (let day = 0; day < 30; day++) {
    const note = (what: string, all: readonly string[], most = Infinity) => {
      if (all.length > 0) diary.push(`  ${what}: ${all.join(', ')}`);
      if (all.length > most || all.some((one) => one.startsWith(errorPopup))) faults.push(`Day ${day}, ${what}: ${all.join(', ')}`);
    };
    const visit = await player.logIn();
    const [now, events] = player.server.change((one) => [
      one.level,
      [...calendar].flatMap(([flag, { runs }]) => (runs && isRunning(one, flag) ? [String(flag)] : [])),
    ]);
    diary.push(`Day ${day}, level ${now}`);
    note('events', events, mostEvents);
    note('greetings', await visit.greetings(), mostGreetings);
    await visit.openMachine();
    const inMachine = await visit.greetings();
    note('in the machine', inMachine, 1 + inMachine.filter((one) => cards.test(one)).length);
    note('beside the reels', await visit.panel());
    for (let spin = 0; spin < spins; spin++) {
      const { over, after } = await visit.spin();
      note('over turning reels', over, 0);
      note(`after spin ${spin}`, after);
    }
    await visit.leaveMachine();
    note('at home', await visit.greetings(), mostGreetings);
    await visit.logOut();
    player.server.skip(days(1));
  }
  expect(faults).toEqual([]);
});
