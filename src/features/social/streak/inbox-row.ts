/*
 * Puts the streak banner among the player's gifts and keeps it current. The state is fetched
 * before anything is built, so the row stays away when the server fails to answer. From then on
 * the watcher rewrites both texts, and a tap opens the arena.
 */
import type { SceneNode } from '../../../engine/nodes/node.ts';
import { build, button, counted, label, sceneView } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { plural, words } from '../../../runtime/words.ts';
import { openArena } from './arena.ts';
import { refreshStreak, socialStreak } from './state.ts';

const Banner = sceneView('SocialStreak/Inbox/sceneBanner.object', {
  days: label('streakDaysTxt'),
  line: label('streakTxt'),
  open: counted(button('streakBtn')),
});

/** The way to the streaks, from among the player's gifts. */
export async function inboxRow(host: Host, into: SceneNode): Promise<void> {
  if (!(await refreshStreak(host))) return;
  const view = await build(host, Banner, into);
  host.get(socialStreak).watch(host, ({ cards }) => {
    // Counts the friends to whom the player still owes today's gift.
    const open = cards.filter(({ state }) => state === 'Send' || state === 'SendBack').length;
    // The leading 0 covers an empty list, for which `Math.max` would give -Infinity.
    view.days.text = String(Math.max(0, ...cards.map(({ streakDays }) => streakDays)));
    view.line.text =
      cards.length === 0 ? words(host, 'streak_none') : open > 0 ? plural(host, 'streak_open_{0}', open) : words(host, 'streak_done');
  });
  host.on(view.open.tapped, () => openArena(host));
}
