/** Something has happened to the player, and they leave before they have had what it brings: it is theirs all the same. */

import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { Granted, hears } from '../stand-in/events.ts';
import type { Story } from '../stand-in/story.ts';
import { chosenStories } from './chosen-stories.ts';
import type { Regular, Visit } from './days.ts';
import { enter, playerOf } from './story-player.ts';
import { loadClient } from './testkit.ts';

/** One of each way in which something comes by itself: prizes, games, news of what was won together. */
const kinds =
  'clans/chests/the week is over,clans/tournaments,dormants/presents,gacha/capsules,heroes/the drum,jackpots/progressive/wheelPrize,jackpots/royal,lucky-spin/won,rally/winner,wheel-game/premium';
const chosen = chosenStories(kinds, { inMachines: true, happen: true }).filter(({ path }) => !path.startsWith('machines/'));
beforeAll(async () => void (await loadClient()));
afterEach(() => void vi.useRealTimers());

let gifts = 0;
hears(Granted, () => void gifts++);
/** The requests by which the player gets something from now on. */
function paymentsTo({ server }: Regular): ReadonlySet<string> {
  const paid = new Set<string>();
  const send = server.send.bind(server);
  server.send = (call) => {
    const before = gifts;
    const answer = send(call); // it pays at once, whenever its answer comes
    if (gifts > before) paid.add(call.path);
    return answer;
  };
  return paid;
}

/** These are offered elsewhere, too: in the inbox, in the clan, at the albums' machine. */
const waitElsewhere = new Set(['bonuses/collect', 'arena-rewards/collect', 'spin']);

type Leaving = (player: Regular, visit: Visit, happens: () => unknown) => Promise<Visit>;
const stays: Leaving = async (_, visit, happens) => (happens(), visit);
const moments: Readonly<Record<string, Leaving>> = {
  async 'before it happens'(player, visit, happens) {
    await visit.logOut();
    happens();
    return player.logIn();
  },
  async 'while it is on the screen'(player, visit, happens) {
    happens();
    await visit.pass(4000);
    await visit.logOut();
    return player.logIn();
  },
  async 'for another room'(_, visit, happens) {
    happens();
    await visit.leaveMachine();
    return visit;
  },
};

/** How long the player looks at a room; prizes that come late wait for a quiet moment. */
const patience = 12_000;

/** By what they are paid at once, and in the rest of the evening, in the lobby and in the machine. */
async function evening(story: Story, leave: Leaving) {
  const player = playerOf(story);
  const before = await enter({ ...story, opens: () => {} }, player);
  const paid = paymentsTo(player);
  const visit = await leave(player, before, () => player.server.change(story.happens!));
  const look = () => visit.greetings(patience, { takesAll: true });
  await look();
  const atOnce = [...paid];
  for (const go of story.machine ? [() => visit.leaveMachine(), () => visit.openMachine(story.machine)] : []) {
    await go();
    await look();
  }
  await visit.logOut();
  return { atOnce, paid };
}

test.each(chosen)('$path: whoever leaves at the wrong moment gets it later', async ({ story }) => {
  for (const level of ['log', 'info', 'warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue();
  const usual = (await evening(story, stays)).atOnce.filter((path) => !waitElsewhere.has(path));
  const faults: string[] = [];
  for (const [moment, leave] of Object.entries(moments)) {
    if (moment === 'for another room' && !story.machine) continue;
    const { paid } = await evening(story, leave);
    faults.push(...usual.filter((path) => !paid.has(path)).map((path) => `${path} never pays who leaves ${moment}`));
  }
  expect(faults).toEqual([]);
});
