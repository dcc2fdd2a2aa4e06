/*
 * Lets the player pick spare cards from their albums and gives them to one friend. sendCards
 * fetches the spare cards, wraps each in a choice item and hands them all to the popup, which
 * answers with the chosen ones. The items hold the whole state of the choice: a tap on a card or a
 * slot only sets isSelected, and its signal redraws the slots, the send button and what else may
 * be chosen.
 */
import type { SceneNode } from '../../../engine/nodes/node.ts';
import { busy } from '../../../framework/popups/busy.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { button, closes, holder, label } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { Signal } from '../../../runtime/signal.ts';
import { inTurn } from '../../../runtime/turns.ts';
import { words } from '../../../runtime/words.ts';
import { GlimCards, type GiftCard } from '../../albums/glim-cards/api.ts';
import type { FriendItem } from './selection.ts';

const MAX_CARDS_TO_SEND = 5;

/** One card that may be given away. */
class GiftCardChoiceItem {
  readonly albumId: number;
  readonly id: number;
  readonly duplicatesCount: number;
  readonly selectedChanged = new Signal<GiftCardChoiceItem>();
  readonly isCanSelectChanged = new Signal();
  /**
   * Both flags change only through their setters, which emit even when the value stays the same.
   */
  #isSelected = false;
  #isCanSelect = true;

  constructor({ albumId, id, duplicatesCount }: GiftCard) {
    [this.albumId, this.id, this.duplicatesCount] = [albumId, id, duplicatesCount];
  }

  get isSelected(): boolean {
    return this.#isSelected;
  }
  set isSelected(isSelected: boolean) {
    this.#isSelected = isSelected;
    this.selectedChanged.emit(this);
  }
  get isCanSelect(): boolean {
    return this.#isCanSelect;
  }
  set isCanSelect(isCanSelect: boolean) {
    this.#isCanSelect = isCanSelect;
    this.isCanSelectChanged.emit();
  }
}

/**
 * One place for each card that may be sent, so this list has to grow or shrink along with
 * MAX_CARDS_TO_SEND.
 */
const places = [0, 1, 2, 3, 4] as const;
const slots = Object.fromEntries(places.map((i) => [`slot${i}`, button(`selectedCardBtn${i}`)])) as Record<
  `slot${(typeof places)[number]}`,
  ReturnType<typeof button>
>;

/** The album draws its own cards, as high as their holder. */
async function showCard(host: Host, into: SceneNode, card: GiftCard | undefined): Promise<void> {
  // The old picture goes first, so a slot without a card is left empty.
  into.disposeChildren();
  if (!card) return;
  const root = await host.ask(GlimCards.drawCard, { into, card });
  // One factor for both axes keeps the proportions: a card 200 high in a holder of 100 gets 0.5.
  if (root) root.scaleX = root.scaleY = into.height / root.height;
}

const SendGlimCardsPopup = popup(
  'GiftCoupon/Popups/sceneSendGlimCards@.object',
  {
    ...slots,
    close: closes('closeBtn', 'CLOSE'),
    send: button('sendBtn'),
    next: button('arrowRightBtn'),
    previous: button('arrowLeftBtn'),
    album: label('albumTxt'),
    cards: holder('cardsHolder'),
    limit: label('tooltipTxt'),
  },
  (view, all: readonly GiftCardChoiceItem[], host): Promise<readonly GiftCardChoiceItem[]> => {
    const albums = [...new Set(all.map(({ albumId }) => albumId))];
    // In the order of the whole list, not of the taps, so a newly chosen card can push others one
    // slot further.
    const chosen = () => all.filter(({ isSelected }) => isSelected);
    // Opens at the album of the first chosen card. With none chosen, indexOf gives -1 and the
    // first album is shown.
    let album = Math.max(0, albums.indexOf(chosen()[0]?.albumId ?? -1));
    view.limit.text = words(host, 'tooltipTxtYouCanSendOnly50CoinGiftsAtOnceText', MAX_CARDS_TO_SEND);

    view.next.visible = view.previous.visible = albums.length > 1;

    const offered: SceneNode[] = [];
    const showAlbum = inTurn(host, async () => {
      view.album.text = words(host, 'gifts_cards_album', album + 1, albums.length);
      // splice empties the list while handing over its nodes, so none is disposed twice.
      for (const node of offered.splice(0)) node.dispose();
      const draw = async (card: GiftCardChoiceItem, order: number) => {
        const root = await host.ask(GlimCards.drawCard, { into: view.cards, card });
        if (!root) return;
        // The place within the album, since pictures may arrive in a different order than they
        // were asked for.
        root.order = order;
        offered.push(root);
        // A chosen card can always be dropped, while another is taken only if there is room: with
        // five chosen, a tap on a sixth gives true && false, and it stays unchosen.
        host.on((root.find('cardIconBtn') ?? root).tapped, () => void (card.isSelected = !card.isSelected && card.isCanSelect));
      };
      await Promise.all(all.filter(({ albumId }) => albumId === albums[album]).map(draw)); // one whose picture doesn't come keeps no other
    });
    const fillSlots = inTurn(host, async () => {
      // Goes through all five places, so with two cards chosen the last three slots are cleared.
      for (const i of places) await showCard(host, view[`slot${i}`].find('holder')!, chosen()[i]);
    });
    const showChosen = () => {
      const cards = chosen();
      view.send.enabled = cards.length > 0;
      // Sets isCanSelect only, whose signal isn't the one showChosen listens to, so this doesn't
      // call it again.
      for (const card of all) if (!card.isSelected) card.isCanSelect = cards.length < MAX_CARDS_TO_SEND;
      return fillSlots();
    };
    const turn = (by: number) => {
      // Adding the length keeps the index from going negative: from the first of three albums back
      // is (0 - 1 + 3) % 3 = 2, the last one.
      album = (album + by + albums.length) % albums.length;
      return showAlbum();
    };
    for (const card of all) host.on(card.selectedChanged, showChosen);
    // A slot stands for whichever card is at its place when tapped; an empty one does nothing.
    for (const i of places) host.on(view[`slot${i}`].tapped, () => void (chosen()[i] && (chosen()[i]!.isSelected = false)));
    host.on(view.next.tapped, () => turn(1));
    host.on(view.previous.tapped, () => turn(-1));
    // The first drawing is started by hand, because a card chosen beforehand emitted its signal
    // before anything listened here.
    host.start(async () => (await showAlbum(), await showChosen()));
    return host.next(view.send.tapped).then(chosen);
  },
);

export type ChosenCard = Pick<GiftCard, 'albumId' | 'id'>;
/** The player chooses up to five of their spare cards for a friend. Answers how many were sent. */
export async function sendCards(host: Host, friend: FriendItem, first?: ChosenCard): Promise<number> {
  const spare = await busy(host, (me) => me.ask(GlimCards.cardsToGive));
  // No answer and no spare cards end alike, before any popup opens.
  if (!spare?.length) return 0;
  const all = spare.map((card) => new GiftCardChoiceItem(card));
  // Without a first card, its albumId compares as undefined and nothing is chosen beforehand.
  for (const card of all) card.isSelected = card.albumId === first?.albumId && card.id === first.id;
  const cards = await host.show(SendGlimCardsPopup, all);
  // Only sending answers with an array; after closing the popup no card is given away.
  if (!Array.isArray(cards)) return 0;
  const isGiven = await busy(host, (me) => me.ask(GlimCards.giveCards, { friendId: friend.id, cards }));
  return isGiven ? cards.length : 0;
}
