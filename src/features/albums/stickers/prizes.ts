/** Prizes for stickers: they are shown and paid wherever the player is when they have been reached, and at the latest in the lobby. */

import { interrupt } from '../../../framework/screen/interrupt.ts';
import { type Host, perSession, Session } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { int, maybe } from '../../../runtime/record.ts';
import { isRefusal } from '../../../runtime/server.ts';
import { saved } from '../../../runtime/settings.ts';
import { AsyncSemaphore } from '../../../runtime/turns.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { words } from '../../../runtime/words.ts';
import { showWinningPopup } from '../../../store/winning/api.ts';
import {
  isMilestoneAchieved,
  loadChallenge,
  milestonesReached,
  rememberShown,
  runningSet,
  type StickersChallenge,
  type StickersMilestone,
} from './challenge.ts';
import { StickersMilestoneServer } from './server.ts';

const log = logger('StickersMilestonePanel', Category.FEATURE);

async function showPrize(host: Host, groupId: number, milestone: StickersMilestone): Promise<boolean> {
  const { id: milestoneId, rewards, paysItself, stickersRequired } = milestone;
  const collect = async (me: Host) => {
    if (paysItself) await me.wait(me.get(wallet).confirm());
    else await me.wait(me.get(Session).ask(StickersMilestoneServer.collect, { groupId, milestoneId }));
  };
  log.info('Win popup created');
  log.info('Win popup was shown');
  const isPaid = await showWinningPopup(host, { title: words(host, 'stickers_won'), skuLayout: rewards, collectBtn: { clicked: collect } });
  // It ends in no other way than with the prize, or with the lobby.
  if (!isPaid && host.place?.isAlive) log.error("Win popup wasn't created");
  if (isPaid && paysItself) rememberShown(host, groupId, stickersRequired);
  return isPaid;
}

const moments = perSession(() => new AsyncSemaphore(1));

/** One after the other. What can't be paid now waits for the next time. `show` gets what is left after each of them. */
export async function payMilestones(host: Host, groupId: number, show: (now: StickersChallenge) => void = () => {}): Promise<void> {
  // Another screen may be about to show the same; by the time that it has, the prize is paid.
  await host.get(moments).run(host, async () => {
    const challenge = await loadChallenge(host, groupId);
    if (!isMilestoneAchieved(challenge)) return;
    for (const milestone of milestonesReached(challenge, challenge.points)) {
      if (!(await host.attempt(showPrize(host, groupId, milestone)))) return;
      show(await loadChallenge(host, groupId));
    }
  });
}

/** The group whose prizes the player may still get, also when its set is over. */
const Notes = saved({ 'GlimStickers.LastGroup': maybe(int) });

/** A server may forget a group when its set is over. */
const hasPrize = async (host: Host, groupId: number): Promise<boolean> =>
  loadChallenge(host, groupId).then(isMilestoneAchieved, (error: unknown) => (isRefusal(error) ? false : Promise.reject(error)));

/** What was reached beside the reels, or could not be paid before. */
export async function payWaitingMilestones(host: Host): Promise<void> {
  const notes = host.get(Notes);
  const running = (await runningSet(host))?.groupId;
  const last = (notes['GlimStickers.LastGroup'] ??= running);
  let unpaid: number | undefined;
  for (const groupId of new Set([last, running])) {
    if (groupId === undefined || !(await hasPrize(host, groupId))) continue;
    await interrupt(host, { rank: 'news' }, (free) => payMilestones(free, groupId)); // what has just come goes first
    if (await hasPrize(host, groupId)) unpaid ??= groupId;
  }
  notes['GlimStickers.LastGroup'] = unpaid ?? running;
}
