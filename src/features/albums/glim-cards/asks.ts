/** Cards that the player has asked their clan for. */

import { isServed } from '../../../runtime/bus.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import type { Card } from './album.ts';
import { GlimCards } from './contract.ts';

export const cardTrading = perSession(() => ({
  /** Those whose wish stands on the clan's wall. */
  requestedCardIds: [] as readonly number[],
}));

export const canAskFor = (host: Host, { isAvailable, tradingChannels }: Card): boolean =>
  !isAvailable && tradingChannels.includes('CLAN_WALL') && isServed(host, GlimCards.askForCard);

/** From when on the clan may be asked. Nothing while there is nobody to ask. */
export async function asksFrom(host: Host): Promise<number | undefined> {
  if (!isServed(host, GlimCards.askForCard)) return undefined;
  const { cardIds, nextAskAt } = await host.ask(GlimCards.getAsks);
  host.get(cardTrading).requestedCardIds = cardIds;
  return nextAskAt;
}

export async function askClan(host: Host, { albumId, id: cardId }: Card): Promise<number | undefined> {
  await host.ask(GlimCards.askForCard, { albumId, cardId });
  return asksFrom(host);
}
