/** The cards over the picture. How they lie, and how they open, each puzzle's scene says. */

import { quintic } from '../../engine/actions/easing.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import { drawAbove, flyTo } from '../../framework/motion/motion.ts';
import { build, button, holder, states, type View, viewIn, type ViewOf } from '../../framework/views/view.ts';
import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { Signal } from '../../runtime/signal.ts';
import { move, par, play } from '../../runtime/steps.ts';
import type { Sku } from '../../store/rewards/api.ts';
import { getRewardAssetUrl } from './assets.ts';
import { buildPickItem, closedIn, rewardTypeOf, valueText } from './model.ts';
import { PickTheDoorItem, setResult } from './pick-item.ts';
import type { PickItem, PuzzleState } from './server.ts';

const log = logger('PuzzleCardGame', Category.FEATURE);

const flightMs = 700;

const parts = {
  card: states('card', 'closed', 'waits', 'picked', 'opens', 'open'),
  pick: button('cardBtn'),
  result: holder('cardResult'),
};
interface Card {
  readonly place: SceneNode;
  readonly view: View<typeof parts>;
  readonly item: ViewOf<typeof PickTheDoorItem>;
}

export class Board {
  readonly picked = new Signal<number>();
  readonly #cards = new Map<number, Card>();

  constructor(
    private readonly host: Host,
    private readonly node: SceneNode,
  ) {}

  /** Lays the cards of a game, as far as they are still closed. */
  async lay(state: PuzzleState): Promise<void> {
    const { host, node } = this;
    const closed = new Set(closedIn(state).map(({ itemId }) => itemId));
    for (const [i, { itemId }] of state.items.entries()) {
      const place = node.find(`place_${i}`);
      if (!place) {
        log.error(`This puzzle has room for ${i} cards, but the game has ${state.items.length}. The others can't be picked.`);
        break;
      }
      const view = viewIn(host, place, { path: 'a card of the puzzle', parts });
      const item = await build(host, PickTheDoorItem, view.result);
      view.pick.enabled = false;
      view.card.state = closed.has(itemId) ? 'closed' : 'open';
      host.on(view.pick.tapped, () => this.picked.emit(itemId));
      this.#cards.set(itemId, { place, view, item });
    }
    // Where there are fewer cards than places, the picture shows.
    for (let i = state.items.length; ; i++) {
      const place = node.find(`place_${i}`);
      if (!place) break;
      viewIn(host, place, { path: 'a card of the puzzle', parts }).card.state = 'open';
    }
  }

  /** Lets the player choose among the closed cards. */
  await(state: PuzzleState): void {
    for (const { itemId, info } of closedIn(state)) {
      const view = this.#cards.get(itemId)?.view;
      if (!view || !info.active) continue;
      view.card.state = 'waits';
      view.pick.enabled = true;
    }
  }
  /** From now on no other one can be picked. */
  close(picked?: number): void {
    for (const [itemId, { view }] of this.#cards) {
      if (view.pick.enabled) view.card.state = itemId === picked ? 'picked' : 'closed';
      view.pick.enabled = false;
    }
  }

  /** Turns a card over, and lets what was behind it fly to the others that were won. */
  async open(item: PickItem, reward: Sku, to: SceneNode): Promise<void> {
    const card = this.#cards.get(item.itemId);
    if (!card) return;
    const { host } = this;
    const { prize } = card.item;
    drawAbove(card.place)();
    await host.animate(play(card.view.card, 'opens'));
    await this.#show(card, item, reward);
    await host.animate(par(flyTo(prize, to, flightMs, quintic.inOut), move(prize, { scale: 0.45 }, flightMs)), () => {
      card.item.result.state = 'hidden';
    });
  }

  /** Shows what the player has left behind, and with it all of the picture. */
  async openOthers(items: readonly PickItem[], rewardOf: (itemId: number) => Sku | undefined): Promise<void> {
    const opening = [...this.#cards].map(([itemId, card]) => {
      const [item, reward] = [items.find((one) => one.itemId === itemId), rewardOf(itemId)];
      if (card.view.card.state === 'open' || card.view.card.state === 'opens') return undefined;
      return Promise.all([this.host.animate(play(card.view.card, 'opens')), item && reward && this.#show(card, item, reward)]);
    });
    await Promise.all(opening);
  }

  #show(card: Card, item: PickItem, reward: Sku): Promise<void> {
    return setResult(this.host, card.item, {
      valueStr: valueText(reward),
      reward: { type: rewardTypeOf(reward), rewardUrl: getRewardAssetUrl(this.host, reward) },
      item: buildPickItem(item),
    });
  }
}
