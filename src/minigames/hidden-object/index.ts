/*
 * Ties the hidden object round to the rest of the game: it answers questions about the time left
 * and the sale of hints, offers hints after the store, and reopens a round that recovery reports.
 * `openedRounds` holds the rounds that must not be reopened, and `bringBack` both reads it and
 * adds to it.
 */
import { Recovery, recoverable } from '../../features/shared/recovery/api.ts';
import { feature } from '../../framework/feature.ts';
import { interrupt } from '../../framework/screen/interrupt.ts';
import { answer } from '../../runtime/bus.ts';
import type { Host } from '../../runtime/host.ts';
import { HiddenObject } from './api.ts';
import { betIndicator } from './bet-indicator.ts';
import { openedRounds, playMiniGame } from './game.ts';
import { offerAfterStore, showHiddenObjectHintsOffer } from './hints.ts';
import { recoveryType } from './server.ts';
import { getRound } from './service.ts';
import { besideReels } from './widget.ts';

async function getLeftTimeInRound(host: Host): Promise<number> {
  const { timeLeft } = await getRound(host);
  host.publish(HiddenObject.leftTime, timeLeft);
  return timeLeft;
}

/** A page that was closed in the middle of a round opens on the same picture. Who has left it themselves finds it beside the reels. */
function bringBack(host: Host): void {
  const opened = host.get(openedRounds);
  host.on(Recovery.publishRecoverableTypes, async ({ recoverableTypes }) => {
    const roundId = recoverable(recoverableTypes, recoveryType);
    if (roundId === undefined || opened.has(roundId)) return;
    // Marked before the picture opens, so a second report of the same round does not open it again
    // in the meantime.
    opened.add(roundId);
    await interrupt(host, { rank: 'recovery' }, playMiniGame);
  });
  // Asked for once the listener above is in place, so the reply is not missed.
  host.publish(Recovery.requestRecoveryFeaturesUpdate);
}

export default feature({
  always: [answer(HiddenObject, { getLeftTime: getLeftTimeInRound, sellHints: showHiddenObjectHintsOffer }), offerAfterStore, bringBack],
  game: [besideReels, betIndicator],
});
