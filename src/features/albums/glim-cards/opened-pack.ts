/** Cards that the player has just got: they fly out of their pack, or come by themselves, and are turned over. */

import { curves } from '../../../engine/actions/easing.ts';
import { Game } from '../../../engine/game/game.ts';
import type { SceneNode } from '../../../engine/nodes/node.ts';
import { sound } from '../../../framework/motion/motion.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { button, closes, holder, label, loadView, sceneView, states, touch } from '../../../framework/views/view.ts';
import { gameFeatureDialog } from '../../../runtime/analytics/dialogs.ts';
import { isServed } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { logEvent } from '../../../runtime/server.ts';
import { after } from '../../../runtime/signal.ts';
import { move, par, play, type Step, wait } from '../../../runtime/steps.ts';
import { words } from '../../../runtime/words.ts';
import { AceChallenge } from '../ace-challenge/api.ts';
import { Stickers } from '../stickers/api.ts';
import { type Card, isFirstGeneration } from './album.ts';
import { placesFor } from './card-places.ts';
import { drawCard } from './card-view.ts';
import { GlimCards } from './contract.ts';
import { cardPicturesReady } from './images.ts';

const wrappers = ['BRONZE', 'SILVER', 'GOLD', 'SHINY'] as const;
type Wrapper = (typeof wrappers)[number];

interface OpenedPack {
  readonly cards: readonly Card[];
  /** The kind of pack that the player tears open; without one, the cards just come. */
  readonly wrapper?: string;
  readonly messageId?: string;
  /** Why they have come, in the player's words. */
  readonly reason?: string;
  /** What the button says; a key. */
  readonly button: string;
  /** For cards that come in the middle of a game: they leave again by themselves. */
  readonly closesAfterMs?: number;
}

const PackCard = sceneView('GlimCardsVer2/Pack/OpenedPackPopup/scenePackCardItem.object', {
  card: states('packCard', 'back', 'front', 'turns', 'turnsRare'),
  holder: holder('cardHolder'),
});

const isRare = ({ rareness, type }: Card) => rareness >= 4 || type === 'SHINY' || type === 'ACE';

interface Dealt {
  readonly root: SceneNode;
  readonly turn: Step;
  readonly place: { x: number; y: number; scale: number };
  readonly finish: () => void;
}

async function layOut(host: Host, into: SceneNode, cards: readonly Card[]): Promise<Dealt[]> {
  const places = placesFor(cards.length, into.width, into.height);
  return Promise.all(
    cards.map(async (card, i) => {
      const { view, root } = await loadView(host, PackCard);
      await drawCard(host, view.holder, card, { hidesCount: true });
      const place = places[i]!;
      Object.assign(root, { alpha: 0 });
      into.add(root);
      return {
        root,
        place,
        turn: play(view.card, isRare(card) ? 'turnsRare' : 'turns'),
        finish() {
          Object.assign(root, { x: place.x, y: place.y, scaleX: place.scale, scaleY: place.scale, angle: 0, alpha: 1 });
          if (view.card.state === 'back') view.card.state = 'front';
        },
      };
    }),
  );
}

/** From left to right, as one reads. */
const inOrder = (dealt: readonly Dealt[]) => [...dealt].sort((a, b) => a.place.y - b.place.y || a.place.x - b.place.x);

async function deal(host: Host, into: SceneNode, cards: readonly Card[]): Promise<void> {
  const dealt = await layOut(host, into, cards);
  const flies = ({ root, place }: Dealt, i: number): Step<Host> => [
    wait(i * 90),
    sound('GlimCards/Card/flip'),
    () => void Object.assign(root, { x: 0, y: 20, scaleX: 0.3, scaleY: 0.3, angle: i % 2 ? 40 : -40, alpha: 1 }),
    move(root, { ...place, angle: 0 }, 380, curves.out),
  ];
  // A tap brings them all to their places at once.
  await host.run(async (me) => {
    me.start(async () => {
      await me.next(touch);
      me.end();
    });
    await me.animate(par(...dealt.map(flies)), wait(140), ...inOrder(dealt).map(({ turn }) => turn));
  });
  for (const one of dealt) one.finish();
  host.on(host.get(Game).resized, () => {
    const places = placesFor(cards.length, into.width, into.height);
    dealt.forEach(({ root }, i) =>
      Object.assign(root, { x: places[i]!.x, y: places[i]!.y, scaleX: places[i]!.scale, scaleY: places[i]!.scale }),
    );
  });
}

function sceneFor({ cards }: OpenedPack): string {
  if (!cards.some(({ albumId }) => isFirstGeneration(albumId))) return 'GlimCardsVer2/Pack/OpenedPackPopup/sceneOpenedPackPopup@.object';
  const kind = cards.some(({ type }) => type === 'ACE') ? 'AcePackage' : 'Package';
  return `GlimCardsVer2/Popups/LegacyCardsPackage/scene${kind}OfCardsPopup@.object`;
}

/** An ace leads to the album's own machine. */
export async function playAceGame(host: Host): Promise<void> {
  logEvent(host, 'COLLECTIBLES_ACE_IT_CLICKED', {});
  await host.ask(GlimCards.openAceGame, {});
}

/** What cards of the newer albums set going: aces reach milestones together, and so do stickers, of which new ones are looked at once more. */
export async function followUp(host: Host, cards: readonly Card[]): Promise<void> {
  for (const albumId of new Set(cards.map((card) => card.albumId))) {
    if (isFirstGeneration(albumId)) continue;
    const ofAlbum = cards.filter((card) => card.albumId === albumId);
    const newAces = ofAlbum.filter(({ type }) => type === 'ACE').length;
    if (newAces > 0) await host.ask(AceChallenge.show, { albumId, newAces });
    const stickers = ofAlbum.filter(({ type }) => type === 'STICKER' || type === 'GOLD_STICKER');
    const cardIds = stickers.filter(({ isNew }) => isNew).map(({ id }) => id);
    if (stickers.length > 0) await host.ask(Stickers.stickersCame, { albumId, cardIds });
  }
}

/** Answers `ALBUM` when the player has tapped the button, and `ACE_GAME` when an ace leads them to the album's own machine. */
export const OpenedPackPopup = popup(
  sceneFor,
  {
    headLine: states('headLine', 'ShowAppearanceWow', 'ShowAppearanceOhYeah'),
    headLineText: label('headLineTxt'),
    reason: label('reasonTxt'),
    glow: states('blueGlow', 'ShowGlow', 'HideGlow'),
    pack: states('nessaPack', 'ShowAppearanceNessaPack'),
    packButton: button('packBtn'),
    packStates: states('packMoves', 'waits', 'Open'),
    wrapper: states('wrapper', ...wrappers),
    tap: label('tapTxt'),
    cards: holder('cardsHolder'),
    buttonPlace: states('buttonPlace', 'ShowButtonFadeIn'),
    ok: button('okBtn'),
    okText: label('okTxt'),
    aceGame: closes('aceBtn', 'ACE_GAME'),
    close: closes('closeBtn', 'CLOSE'),
  },
  async (view, { cards, wrapper, button: caption, messageId, reason = '', closesAfterMs = Infinity }: OpenedPack, host) => {
    const dialog = gameFeatureDialog(host, 'COLLECTIBLES', 'COLLECTIBLES_RECEIVED_CARDS', {
      funnel: 'collectibles_received_cards',
      ...(messageId && { message_id: messageId }),
    });
    const drawn = cardPicturesReady(host, cards);
    drawn.catch(() => {}); // the popup may close before they are needed
    view.okText.text = words(host, caption);
    view.reason.text = reason;
    host.on(view.close.tapped, () => dialog.userAction('CLOSE'));
    view.aceGame.visible = cards.some(({ type }) => type === 'ACE') && isServed(host, GlimCards.openAceGame);
    view.headLineText.text = words(host, wrapper === undefined ? 'pack_ohYeah' : 'pack_wow');
    await host.animate(play(view.headLine, wrapper === undefined ? 'ShowAppearanceOhYeah' : 'ShowAppearanceWow'));
    view.glow.state = 'ShowGlow';
    if (wrapper !== undefined) {
      view.wrapper.state = wrappers.find((kind) => kind === wrapper) ?? ('BRONZE' satisfies Wrapper);
      const torn = host.next(view.packButton.tapped); // a quick player taps while it still comes
      torn.catch(() => {}); // the popup may have closed by then
      await host.animate(play(view.pack, 'ShowAppearanceNessaPack'));
      view.packStates.state = 'waits';
      await torn;
      view.tap.visible = false;
      await host.animate(play(view.packStates, 'Open'));
      view.pack.visible = false;
    }
    await drawn;
    await deal(host, view.cards, cards);
    view.buttonPlace.state = 'ShowButtonFadeIn';
    const [what] = await host.choice({ tapped: view.ok.tapped, late: after(closesAfterMs) });
    dialog.userAction(what === 'tapped' ? 'ACTION_ONE' : 'AUTO_CLOSE');
    return what === 'tapped' ? 'ALBUM' : 'CLOSE';
  },
  { showing: 'empty' },
);
