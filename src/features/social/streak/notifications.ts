/** News of the player's streaks, told wherever they are as soon as they have a moment for it. */

import { whenScreenIsFree } from '../../../framework/screen/free-screen.ts';
import { noticeView, showNotice } from '../../../lobby/notifications/api.ts';
import { minutes } from '../../../runtime/durations.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import type { Undo } from '../../../runtime/life.ts';
import { onlyOnce } from '../../../runtime/server/only-once.ts';
import { after } from '../../../runtime/signal.ts';
import { words } from '../../../runtime/words.ts';
import { InvitationAccepted, type InvitationNews, InvitationReceived, invitationScreens, MatchingSystem } from '../matching/api.ts';
import { streakFeatureName } from './api.ts';
import { StreakNotification } from './server.ts';
import { isArenaOpen, log } from './state.ts';

/** What is so urgent that it is said again, once, to who has not come meanwhile. */
const notificationTypes: Readonly<Record<string, { readonly remindsAfterMs?: number }>> = {
  GIFT_RECEIVED: {},
  POKED: { remindsAfterMs: minutes(10) },
  STREAK_ENDS_SOON: { remindsAfterMs: minutes(30) },
  SHIELD_USED: {},
  STREAK_LOST: {},
};

const Notice = noticeView('SocialStreak/Notification/sceneNotice.object');

interface Pending {
  readonly type: string;
  readonly isReminding: boolean;
}
/** What the player has not been told yet. It outlives a restart of the feature. */
const pending = perSession(() => ({ notification: undefined as Pending | undefined }));

/**
 * Keeps at most one notification waiting for a free screen; a newer one takes its place. Opening
 * the arena clears both the waiting one and its reminder.
 */
export function followNotifications(host: Host, open: (host: Host) => Promise<unknown>): void {
  const waiting = host.get(pending);
  // Both start as empty functions, so `show` and `drop` can call them before anything has been
  // scheduled.
  let calledOff: Undo = () => {};
  let reminder: Undo = () => {};
  const tell = async (me: Host, title: string, line: string) => {
    if (await showNotice(me, Notice, title, line)) await open(me);
  };

  const show = (notification: Pending) => {
    calledOff();
    // Kept in the session and not only in this closure, so that the last line of this function can
    // take it up again after a restart.
    waiting.notification = notification;
    calledOff = whenScreenIsFree(host, async () => {
      // Cleared before the notice appears, or a restart during the notice would tell it a second
      // time.
      waiting.notification = undefined;
      const { type, isReminding } = notification;
      const { remindsAfterMs } = notificationTypes[type]!;
      // The reminder is itself shown with `isReminding` set, so it schedules no further one. A
      // poke is told, then told once more ten minutes later unless the arena has been opened.
      if (remindsAfterMs && !isReminding) {
        reminder();
        // The wait runs in a child host of its own, so ending that child cancels the reminder and
        // leaves the rest of the feature running.
        const later = host.child();
        later.start(async (me) => {
          await me.next(after(remindsAfterMs));
          show({ type, isReminding: true });
        });
        reminder = () => later.end();
      }
      await tell(host, words(host, `streak_notice_${type}_title`), words(host, `streak_notice_${type}_line`));
    });
  };
  const drop = () => {
    calledOff();
    reminder();
    waiting.notification = undefined;
  };

  host.on(onlyOnce(StreakNotification, streakFeatureName), ({ notificationType }) => {
    // News that arrives while the arena is open is discarded, not kept for later.
    if (host.get(isArenaOpen).value) return;
    // The own-key check matters, since `show` looks the type up without a further test.
    if (!Object.hasOwn(notificationTypes, notificationType)) log.info(`SocialStreak unknown notification type: ${notificationType}`);
    else show({ type: notificationType, isReminding: false });
  });
  /** Invitations of all features are told here. A tap leads to those who ask, and to a new partner. */
  const showMatching = (news: InvitationNews) => async (invitation: { readonly userName: string; readonly featureName: string }) => {
    const { userName } = invitation;
    // An invitation that names no feature counts as one for streaks.
    const featureName = invitation.featureName || streakFeatureName;
    if (!(await showNotice(host, Notice, userName, words(host, `streak_matching_${news}`)))) return;
    const own = host.get(invitationScreens).value.find((one) => one.featureName === featureName);
    // A feature with invitation screens of its own takes over here. Otherwise a received
    // invitation opens the matching screen first, and the arena follows for streaks only.
    if (own) return void (await own.open(host, news));
    if (news === 'Received') await host.ask(MatchingSystem.open, { featureName });
    if (featureName === streakFeatureName) await open(host);
  };
  host.on(onlyOnce(InvitationReceived, streakFeatureName), showMatching('Received'));
  host.on(onlyOnce(InvitationAccepted, streakFeatureName), showMatching('Approved'));
  host.on(host.get(isArenaOpen).changed, (isOpen) => isOpen && drop());
  if (waiting.notification) show(waiting.notification);
}
