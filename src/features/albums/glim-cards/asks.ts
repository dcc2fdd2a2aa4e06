/** Cards that the player has asked their clan for. */

import { isServed } from '../../../runtime/bus.ts';
import { clock } from '../../../runtime/clock.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { Observable } from '../../../runtime/observable.ts';
import type { Card } from './album.ts';
import { GlimCards } from './contract.ts';

/** `ASKED` until the clan may be asked again. */
export const cardTrading = perSession(() => ({
  tradingState: new Observable<'FREE' | 'ASKED'>('FREE'),
  requestedCardIds: [] as number[],
}));

export const canAskFor = (host: Host, { isAvailable, tradingChannels }: Card): boolean =>
  !isAvailable && tradingChannels.includes('CLAN_WALL') && isServed(host, GlimCards.askForCard);

/** From when on the clan may be asked. Nothing while there is nobody to ask. */
export async function asksFrom(host: Host): Promise<number | undefined> {
  if (!isServed(host, GlimCards.askForCard)) return undefined;
  const from = await host.ask(GlimCards.getTimeToNextAsk);
  const [trading, isFree] = [host.get(cardTrading), from <= clock.now()];
  // Where the clan may be asked for several cards in a row, each of them stays marked.
  if (isFree && trading.tradingState.value === 'ASKED') trading.requestedCardIds.length = 0;
  trading.tradingState.value = isFree ? 'FREE' : 'ASKED';
  return from;
}

export async function askClan(host: Host, { albumId, id: cardId }: Card): Promise<number | undefined> {
  await host.ask(GlimCards.askForCard, { albumId, cardId });
  const from = await asksFrom(host); // takes the marks of the last time away
  host.get(cardTrading).requestedCardIds.push(cardId);
  return from;
}
