import type { SceneNode } from '../../../engine/nodes/node.ts';
import type { Host } from '../../../runtime/host.ts';
import type { Card } from './album.ts';

/**
 * Shows one card after the other, beginning with `cardId`: each with a host that ends with the next one.
 * Gives the one that is shown now.
 */
export function leafThrough(
  host: Host,
  { back, next }: { readonly back: SceneNode; readonly next: SceneNode },
  { cards, cardId }: { readonly cards: readonly Card[]; readonly cardId: number },
  show: (me: Host, card: Card, place: { readonly isFirst: boolean; readonly isLast: boolean }) => Promise<unknown>,
): () => Card {
  let place = Math.max(
    0,
    cards.findIndex(({ id }) => id === cardId),
  );
  let shown: Host | undefined;
  const leaf = (by: number) => {
    const card = cards[place + by];
    if (!card) return; // the button fades, and can still be tapped meanwhile
    place += by;
    shown?.end();
    const me = (shown = host.child());
    host.start(() => show(me, card, { isFirst: place === 0, isLast: place === cards.length - 1 }));
  };
  host.on(back.tapped, () => leaf(-1));
  host.on(next.tapped, () => leaf(1));
  leaf(0);
  return () => cards[place]!;
}
