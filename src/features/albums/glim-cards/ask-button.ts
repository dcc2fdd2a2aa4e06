import type { SceneNode } from '../../../engine/nodes/node.ts';
import type { TextNode } from '../../../engine/text/text-node.ts';
import type { Host } from '../../../runtime/host.ts';
import type { Card } from './album.ts';
import { askClan, asksFrom, canAskFor, cardTrading } from './asks.ts';
import { showAskTime } from './card-view.ts';

/** The clan may be asked for a card that is missing, after a while once more. */
export async function showAsk(host: Host, { ask, askText }: { ask: SceneNode; askText: TextNode }, card: Card): Promise<void> {
  ask.visible = canAskFor(host, card);
  if (!ask.visible) return;
  const show = (from = 0) => showAskTime(host, ask, askText, from, host.get(cardTrading).requestedCardIds.includes(card.id));
  host.on(ask.tapped, async () => show(await askClan(host, card)));
  show(await asksFrom(host));
}
