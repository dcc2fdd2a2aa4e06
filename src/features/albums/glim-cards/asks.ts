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
  /** Those whose wish stands on the clan's wall. */
  requestedCardIds: [] as readonly number[],
}));

export const canAskFor = (host: Host, { isAvailable, tradingChannels }: Card): boolean =>
  !isAvailable && tradingChannels.includes('CLAN_WALL') && isServed(host, GlimCards.askForCard);

/** From when on the clan may be asked. Nothing while there is nobody to ask. */
export async function asksFrom(host: Host): Promise<number | undefined> {
  if (!isServed(host, GlimCards.askForCard)) return undefined;
  const { cardIds, nextAskAt } = await host.ask(GlimCards.getAsks);
  const trading = host.get(cardTrading);
  trading.requestedCardIds = cardIds;
  trading.tradingState.value = nextAskAt <= clock.now() ? 'FREE' : 'ASKED';
  return nextAskAt;
}

export async function askClan(host: Host, { albumId, id: cardId }: Card): Promise<number | undefined> {
  await host.ask(GlimCards.askForCard, { albumId, cardId });
  return asksFrom(host);
}
