/** A card of the collection, on its shelf or out of a bag. */

import type { SceneNode } from '../../../engine/nodes/node.ts';
import { showTip } from '../../../framework/toolkit/tooltip.ts';
import { build, button, counted, label, picture, sceneView, states, type ViewOf } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';
import type { VevuLootBoxContent } from './server.ts';
import type { VevuAlbum, VevuCardState, VevuSet } from './state.ts';
import { cardPicture, wardrobes } from './theme.ts';

const Card = sceneView('GlimHeroes/GlimVevu/Arena/sceneCard.object', {
  look: states('vevuCard', 'missing', 'owned', 'appears'),
  mark: states('cardMark', 'none', 'new', 'duplicate', 'extra', 'missed', 'plain'),
  picture: picture('cardHolder', 'fit'),
  count: label('cardCountTxt'),
  name: label('cardNameTxt'),
  open: counted(button('cardBtn')),
});
type CardView = ViewOf<typeof Card>;

const tipMs = 2500;

interface CardLook {
  readonly withNew?: boolean;
  /** What came out of the bag with it. */
  readonly mark?: 'new' | 'duplicate' | 'extra' | 'missed' | 'plain';
}
const placeOf = (album: VevuAlbum, { id, setId }: VevuCardState) => {
  const set = album.sets.findIndex((one) => one.id === setId);
  return [Math.max(0, set), Math.max(0, album.sets[set]?.cards.findIndex((card) => card.id === id) ?? 0)] as const;
};
function cardName(host: Host, album: VevuAlbum, card: VevuCardState): string {
  const [set, place] = placeOf(album, card);
  return card.config.name || words(host, `vevu_card_${wardrobes[set % wardrobes.length]!.name}_${place % 5}`);
}
export function setName(host: Host, album: VevuAlbum, { id, title }: Pick<VevuSet, 'id' | 'title'>): string {
  const place = album.sets.findIndex((set) => set.id === id);
  return title || words(host, `vevu_set_${wardrobes[Math.max(0, place) % wardrobes.length]!.name}`);
}

/** Follows the card for as long as the host lives. */
export async function showCard(host: Host, into: SceneNode, album: VevuAlbum, card: VevuCardState, look: CardLook = {}): Promise<CardView> {
  const view = await build(host, Card, into);
  view.picture.picture = card.config.picture || cardPicture(...placeOf(album, card));
  view.name.text = cardName(host, album, card);
  const show = () => {
    const isOwned = card.count > 0 || look.mark !== undefined;
    view.look.state = isOwned ? 'owned' : 'missing';
    view.count.text = !look.mark && card.count > 1 ? `×${card.count}` : '';
    view.mark.state = look.mark ?? (look.withNew && card.isNew ? 'new' : 'none');
  };
  host.on(card.changed, show);
  show();
  host.on(view.open.tapped, () => showTip(host, view.open, cardName(host, album, card), tipMs));
  return view;
}

/** What a bag held, by the cards of the album. What it names and the album lacks is left out. */
export const cardsIn = (album: VevuAlbum, contents: readonly VevuLootBoxContent[]) =>
  contents.flatMap((content) => {
    const named = album.sets.filter(({ name }) => !content.CollectionSetName || name === content.CollectionSetName);
    const card = (named.length > 0 ? named : album.sets).flatMap(({ cards }) => cards).find(({ id }) => id === content.Id);
    const { IsMissed, IsNew, IsExtra, IsDuplicate } = content;
    const mark = IsMissed ? 'missed' : IsNew ? 'new' : IsExtra ? 'extra' : IsDuplicate ? 'duplicate' : 'plain';
    return card ? [{ card, mark } as const] : [];
  });
