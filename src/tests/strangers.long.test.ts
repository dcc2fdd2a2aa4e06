import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { Touch, Touches } from '../engine/input/touch.ts';
import type { Story } from '../stand-in/story.ts';
import { allManners, type Manner } from '../stand-in/stranger.ts';
import { chosenStories } from './chosen-stories.ts';
import { enter, playerOf } from './story-player.ts';
import { loadClient } from './testkit.ts';

/** Carousels and shelves show what the server names first. */
const allButOrder = allManners.filter((manner) => manner !== 'untidy');

const chosen = chosenStories('0/40', { inMachines: false });
beforeAll(async () => void (await loadClient()));
afterEach(() => void vi.useRealTimers());

/** What the same story shows when the server writes its answers so. */
async function tell(story: Story, manners: readonly Manner[]) {
  const errors = vi.spyOn(console, 'error').mockReturnValue();
  const { happens, opens, taps } = story;
  const player = playerOf(story);
  player.server.manners = manners;
  const visit = await enter(story, player);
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
test.each(chosen)('$path shows the same, whoever has written the answers', async ({ story }) => {
  expect(await tell(story, allButOrder)).toEqual(await tell(story, []));
});
