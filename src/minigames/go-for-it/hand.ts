/** Five places for cards on an arc. Cards fly along it when they are dealt or taken away. */

import { Game } from '../../engine/game/game.ts';
import { settle } from '../../engine/layout/layout.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import type { Vector2D } from '../../engine/nodes/values.ts';
import { button, holder, type View, viewIn } from '../../framework/views/view.ts';
import type { Host } from '../../runtime/host.ts';
import { range } from '../../runtime/numbers.ts';
import { Signal } from '../../runtime/signal.ts';
import { move, par, play, type Stateful, tween } from '../../runtime/steps.ts';
import { type CardView, createCardView, showCard } from './card.ts';
import { type Arc, calculatePosition, createTargetPositions, radianToDegree, xPosToAngleRadian } from './geometry.ts';
import type { CardModel } from './model.ts';

export const slots = 5;
/** The radius, in heights of the view. */
const cardRadiusFactor = 1.6;
/** Units between the middle card and its neighbours, beyond their width. */
const centerCardIndent = 10;
/** Units in a millisecond. */
const cardAnimationSpeed = 1.5;
/** Cards come from beyond the left edge. */
const dealtFrom = -120;

const slotParts = (i: number) => ({
  root: holder(`handCardHolder_${i}`),
  card: holder(`handCardHolder_${i}cardHolder`),
  zone: button(`handCardHolder_${i}btnTouchZone`),
});
type Slot = View<ReturnType<typeof slotParts>>;

interface Geometry {
  readonly cardWidth: number;
  readonly arc: Arc;
  readonly targets: readonly number[];
  /** Flying cards are drawn above the hand. */
  readonly order: number;
  /** Where the scene has put the places. */
  readonly top: number;
}

export class Hand {
  /** By its place, from the left. */
  readonly cardClicked = new Signal<number>();
  readonly #slots: readonly Slot[];
  #cards: readonly CardView[] = [];
  #movement: CardView | undefined;
  #geometry: Geometry | undefined;

  /** `node` covers the screen; the live card lies in `liveCardCon`. */
  constructor(
    private readonly host: Host,
    private readonly node: SceneNode,
    private readonly liveCardCon: SceneNode & Stateful<'Show' | 'Hide'>,
  ) {
    this.#slots = range(slots).map((i) => viewIn(host, node, { path: 'Go4It/MainScreen/sceneGo4It.object', parts: slotParts(i) }));
    for (const [i, { zone }] of this.#slots.entries()) host.on(zone.tapped, () => this.cardClicked.emit(i));
    host.on(host.get(Game).resized, () => this.#cards.length > 0 && this.#arrange());
  }

  set isTouchable(isTouchable: boolean) {
    for (const { zone } of this.#slots) zone.enabled = isTouchable;
  }

  /** Makes the cards, which stay hidden until they are dealt. */
  async initializeHand(count: number): Promise<void> {
    const cards: CardView[] = [];
    for (const { card } of this.#slots.slice(0, count)) {
      const view = await createCardView(this.host, card);
      view.root.visible = false;
      cards.push(view);
    }
    this.#cards = cards;
    this.#arrange();
  }

  /** The one that flies from the live card's place into the hand. */
  async setupMovementView(): Promise<void> {
    this.#movement = await createCardView(this.host, this.node);
    this.#movement.root.visible = false;
  }

  #arrange(): void {
    settle(this.node.game); // a screen that has just come or turned has yet to find its size
    const [middle, last] = [this.#slots[2]!, this.#slots[slots - 1]!];
    const { width, height } = this.node;
    const top = Math.trunc(this.node.fromScreen(middle.root.toScreen({ x: 0, y: 0 })).y);
    const radius = Math.trunc(height * cardRadiusFactor);
    const arc = { x: Math.trunc(width / 2), y: top + radius, radius };
    const cardWidth = middle.card.width;
    // Upright they are so large that they lie over each other.
    const apart = Math.min(cardWidth, (width - 0.95 * cardWidth) / (slots - 1));
    const targets = createTargetPositions(this.#cards.length, arc.x, apart, apart < cardWidth ? 0 : centerCardIndent);
    this.#geometry = { cardWidth, arc, targets, order: last.root.order + 1, top };
    for (const [i, x] of targets.entries()) this.#stand(this.#slots[i]!.root, x, top);
  }
  /** `top`: where the layout has put the node already. */
  #stand(node: SceneNode, x: number, top = 0): void {
    const { arc, cardWidth } = this.#known();
    const angle = xPosToAngleRadian(x, arc.x, arc.radius);
    const place = calculatePosition(cardWidth, angle, arc);
    Object.assign(node, { x: place.x, y: place.y - top, angle: -radianToDegree(angle) });
  }
  #known(): Geometry {
    if (this.#geometry) return this.#geometry;
    throw new Error('Please, initialize view with InitializeHand() before using.');
  }

  /** Shows what lies in the hand. */
  show(cards: readonly (CardModel | undefined)[]): void {
    for (const [i, view] of this.#cards.entries()) {
      const card = cards[i];
      view.root.visible = card !== undefined;
      if (card) showCard(view, card);
    }
  }

  /** A card sweeps along the arc and leaves one in each place. */
  async showNewHand(card: CardModel, hand: readonly (CardModel | undefined)[]): Promise<void> {
    const { targets } = this.#known();
    for (const view of this.#cards) showCard(view, card);
    await this.#showHandAnimation(card, dealtFrom, targets.at(-1)!, (x) => {
      for (const [i, { root }] of this.#cards.entries()) root.visible = hand[i] !== undefined && targets[i]! <= x;
    });
    this.show(hand);
    await this.host.animate(par(...this.#cards.map(({ root }, i) => hand[i]?.frontUrl !== undefined && play(root, 'turns'))));
  }

  /** A card sweeps along the arc and takes all others with it. */
  async hideHand(card: CardModel): Promise<void> {
    const { targets } = this.#known();
    await this.#showHandAnimation(card, targets[0]!, this.node.width, (x) => {
      for (const [i, { root }] of this.#cards.entries()) if (targets[i]! <= x) root.visible = false;
    });
  }

  async #showHandAnimation(card: CardModel, from: number, to: number, positionChanged: (x: number) => void): Promise<void> {
    const { order } = this.#known();
    await this.host.run(async (me) => {
      const view = await createCardView(me, this.node);
      showCard(view, card);
      view.root.order = order;
      const stand = (x: number) => {
        this.#stand(view.root, x);
        positionChanged(x);
      };
      stand(from);
      await me.animate(tween(Math.abs(to - from) / cardAnimationSpeed, (part) => stand(from + (to - from) * part)));
    });
  }

  /** Flies a card from the live card's place into the hand. */
  async replaceCard(card: CardModel, slot: number, durationMs: number): Promise<void> {
    const { arc, cardWidth, targets } = this.#known();
    const movement = this.#movement;
    if (movement?.root.parent !== this.node) throw new Error('Please, SetupMovementView(...) before using animationViewControl.');
    const angle = xPosToAngleRadian(targets[slot]!, arc.x, arc.radius);
    const { root } = movement;
    const { liveCardCon, node } = this;
    const [from, right] = [0, liveCardCon.width].map((x) => node.fromScreen(liveCardCon.toScreen({ x, y: 0 }))) as [Vector2D, Vector2D];
    showCard(movement, card);
    Object.assign(root, from, { angle: 0, scale: (right.x - from.x) / cardWidth, order: this.#slots[slot]!.root.order });
    root.visible = true;
    liveCardCon.state = 'Hide';
    const place = calculatePosition(cardWidth, angle, arc);
    await this.host.animate(
      par(move(root, { x: place.x, y: place.y, scale: 1 }, durationMs), move(root, { angle: -radianToDegree(angle) }, durationMs)),
    );
    showCard(this.#cards[slot]!, card);
    this.#cards[slot]!.root.visible = true;
    root.visible = false;
  }
}
