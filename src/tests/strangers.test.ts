import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { Touch, Touches } from '../engine/input/touch.ts';
import { makeRich, type Story } from '../stand-in/story.ts';
import { allManners, type Manner } from '../stand-in/stranger.ts';
import { repeatChance } from '../stand-in/testkit.ts';
import { chosenStories } from './chosen-stories.ts';
import { Regular } from './days.ts';
import { loadClient } from './testkit.ts';

/** Carousels and shelves show what the server names first. */
const allButOrder = allManners.filter((manner) => manner !== 'untidy');

const chosen = chosenStories('0/40', { inMachines: false });
const [patience, now] = [600_000, Date.UTC(2027, 0, 4, 9)];
beforeAll(async () => void (await loadClient()), patience);
afterEach(() => void vi.useRealTimers());

/** What the same story shows when the server writes its answers so. */
async function tell({ given, happens, opens, taps }: Story, manners: readonly Manner[]) {
  repeatChance();
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date', 'performance'], now });
  const errors = vi.spyOn(console, 'error').mockReturnValue();
  const player = new Regular();
  player.server.manners = manners;
  player.server.change((one) => (makeRich(one), given?.(one)));
  const visit = await player.logIn();
  await visit.greetings(1000);
  errors.mockClear();
  if (happens) {
    visit.session.get(Touches).began.emit(new Touch(0, 0, 0, 0)); // the player has done something: what follows is no mere greeting
    player.server.change(happens);
  }
  await visit.play(opens!, taps);
  const { texts, buttons } = visit.read();
  const told = errors.mock.calls.map(([line]) => String(line).replace(/^[\d:.]+ /, ''));
  await visit.logOut();
  // Offers that had to be closed before take their time, and jackpots grow meanwhile.
  const timeless = (text: string) => text.replace(/\d+(:\d\d)+/, 'time').replace(/^(jackpotTxt): .*/i, '$1');
  return { texts: texts.map(timeless), buttons, errors: told };
}

// The first time its code still has to load, while the clock goes on.
test.each(chosen)('$path shows the same, whoever has written the answers', { timeout: patience, retry: 1 }, async ({ story }) => {
  expect(await tell(story, allButOrder)).toEqual(await tell(story, []));
});
