/** What can end a stay beside the player's own wish: they have fallen asleep, or the connection is gone for good. */

import { Touches } from '../../../engine/input/touch.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { closes, label } from '../../../framework/views/view.ts';
import { clock, countdown } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { plural } from '../../../runtime/words.ts';
import type { SocialLiftService } from './service.ts';

const StillThere = popup(
  'SocialLiftModule/FloorFeature/sceneStillThere.object',
  { line: label('lineTxt'), here: closes('hereBtn', 'HERE') },
  (view, until: number, host) =>
    new Promise<'LATE'>((late) =>
      countdown(host, {
        to: () => until,
        tick: (left) => void (view.line.text = plural(host, 'socialLift_still_line_{0}', Math.ceil(left / 1000))),
        done: () => late('LATE'),
      }),
    ),
);

/** Tells the server that somebody is there, and asks who seems to have gone. `place`: where the player is by then. */
export function watchInactivity(host: Host, room: SocialLiftService, place: () => Host, kickedOut: () => unknown): void {
  let toldAt = clock.now();
  host.on(host.get(Touches).began, () => {
    if (clock.now() - toldAt < room.roomModel.userInactiveIntervalMs) return;
    toldAt = clock.now();
    void room.tellActivity();
  });
  host.on(room.userIsInactive, async ({ userId, kickOutTimeInSec }) => {
    if (userId !== room.roomModel.ownId) return;
    const answer = await place().show(StillThere, clock.now() + kickOutTimeInSec * 1000);
    if (answer === 'LATE') kickedOut();
    else await room.tellActivity();
  });
}

export function watchConnection(host: Host, room: SocialLiftService, lost: () => unknown): void {
  host.on(room.gateway.connectionLost, lost);
}
