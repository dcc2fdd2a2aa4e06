/** The capsules of one stage, and how they open. */

import type { SceneNode } from '../../engine/nodes/node.ts';
import { bindImage } from '../../framework/views/dynamic-art.ts';
import { build, button, holder, label, sceneView, states, type View } from '../../framework/views/view.ts';
import type { Host } from '../../runtime/host.ts';
import { Signal } from '../../runtime/signal.ts';
import { par, play, wait } from '../../runtime/steps.ts';
import { showReward, type Sku } from '../../store/rewards/api.ts';
import type { GachaGameState } from './server.ts';
import { GachaAnimationSettings as ms } from './settings.ts';

const Layer1 = sceneView('Gacha/PickScreen/sceneGachPickItemsLayer1.object', { itemHolder_0: holder('itemHolder_0') });
const Layer2 = sceneView('Gacha/PickScreen/sceneGachPickItemsLayer2.object', {
  itemHolder_0: holder('itemHolder_0'),
  itemHolder_1: holder('itemHolder_1'),
});
const Capsule = sceneView('Gacha/PickScreen/sceneCapsule.object', {
  capsule: states('capsule', 'hidden', 'appears', 'idle', 'won', 'again', 'dimmed', 'lit', 'leaves'),
  pick: button('capsuleBtn'),
  shell: holder('shellHolder'),
  icon: holder('prizeHolder'),
  caption: label('prizeTxt'),
});
type CapsuleView = View<typeof Capsule.parts>;
/**
 * The remainder of the item id picks the art, so item 7 wears capsule-2 and the look stays the
 * same wherever the capsule stands.
 */
const colours = 5;

/** Shelves of two, and one alone: five stand as two, one and two. */
export function layersOf(count: number): (1 | 2)[] {
  // Ends the recursion: none or fewer gives no shelf. Five gives 2, 1 and then layersOf(2), so [2,
  // 1, 2]; four gives [2, 2].
  if (count <= 2) return count > 0 ? [count as 1 | 2] : [];
  return count % 2 ? [2, 1, ...layersOf(count - 3)] : [2, ...layersOf(count - 2)];
}

/**
 * Call newStage first: the other methods work on the capsules it has put in the map, and do
 * nothing to an id that isn't there.
 */
export class PickZone {
  readonly pick = new Signal<number>();
  readonly #capsules = new Map<number, CapsuleView>();
  /**
   * Owns the views, picture loads and tap handlers of the current stage, so that ending it lets go
   * of them together.
   */
  #stage: Host | undefined;

  constructor(
    private readonly host: Host,
    private readonly place: SceneNode,
  ) {}

  /** Puts the capsules of a stage on their shelves. */
  async newStage({ items }: GachaGameState): Promise<void> {
    this.#stage?.end();
    const stage = (this.#stage = this.host.child());
    this.#capsules.clear();
    const holders: SceneNode[] = [];
    // Awaited one by one, so that the holders come out in shelf order and item i finds its place
    // at holders[i].
    for (const size of layersOf(items.length))
      holders.push(...Object.values(size === 1 ? await build(stage, Layer1, this.place) : await build(stage, Layer2, this.place)));
    for (const [i, itemId] of items.entries()) {
      const view = await build(stage, Capsule, holders[i]);
      // Stays unseen and untappable until showItemsAndIdle has played the entrance.
      view.capsule.state = 'hidden';
      view.pick.enabled = false;
      // Not awaited, so a slow picture doesn't hold up the stage.
      stage.start(() => bindImage(stage, `Gacha/PickScreen/capsule-${itemId % colours}`, view.shell));
      stage.on(view.pick.tapped, () => this.pick.emit(itemId));
      this.#capsules.set(itemId, view);
    }
  }

  showItems(me: Host): Promise<void> {
    // Each starts 70 ms after the one before: the third at 140 ms.
    return me.animate(par(...this.#views().map(({ capsule }, i) => [wait(i * 70), play(capsule, 'appears')])));
  }
  async showItemsAndIdle(me: Host): Promise<void> {
    await this.showItems(me);
    for (const { capsule, pick } of this.#views()) {
      capsule.state = 'idle';
      pick.enabled = true;
    }
  }

  /** From now on no other one can be picked. */
  close(): void {
    for (const { pick } of this.#views()) pick.enabled = false;
  }

  /** Opens the one that was picked; when it is open, its prize shines once more. */
  async showPickResult(me: Host, picked: number, reward: Sku | undefined): Promise<void> {
    const view = this.#capsules.get(picked);
    if (!view) return;
    // A second call for the same capsule finds it open and plays only the shine, without showing
    // the reward again.
    if (view.capsule.state === 'won') return me.animate(play(view.capsule, 'again'));
    if (reward) await showReward(this.#stage!, view, reward, { isShort: true });
    await me.animate(play(view.capsule, 'won'));
  }

  async showRemainingRewards(me: Host, picked: number, possible: readonly Sku[]): Promise<void> {
    const others = [...this.#capsules].flatMap(([itemId, view]) => (itemId === picked ? [] : view));
    // Rewards are matched by position among the others, not by capsule id. Where the list is
    // shorter, a capsule shows none but is still dimmed below.
    await Promise.all(others.map((view, i) => possible[i] && showReward(this.#stage!, view, possible[i], { isShort: true })));
    await me.animate(par(...others.map(({ capsule }) => play(capsule, 'dimmed'))));
  }

  lightUpRewards(me: Host, picked: number): Promise<void> {
    return me.animate(par(...this.#views(picked).map(({ capsule }) => play(capsule, 'lit'))));
  }
  async disappearWinItem(me: Host, picked: number): Promise<void> {
    const view = this.#capsules.get(picked);
    if (view) await me.animate(play(view.capsule, 'leaves'));
  }
  /** The picked one goes last; -1 for all at once. */
  async disappearItems(me: Host, picked: number): Promise<void> {
    // Skips those that have gone already, such as a winner sent off by disappearWinItem, so they
    // don't leave twice.
    const leave = ({ capsule }: CapsuleView) =>
      capsule.state === 'leaves' || capsule.state === 'hidden' ? undefined : play(capsule, 'leaves');
    const last = this.#capsules.get(picked);
    // Compares with 0 because 0 is a real capsule id. With -1 there is no wait, nobody is left out
    // and nobody is last. The states are read here, before the wait starts.
    await me.animate(picked >= 0 && wait(ms.disappearItemsDelay), par(...this.#views(picked).map(leave)), last && leave(last));
  }
  hideItems(): void {
    for (const { capsule } of this.#views()) capsule.state = 'hidden';
  }

  /** All but this one. */
  #views(except = -1): CapsuleView[] {
    // The map keeps the order of insertion, which gives showItems its order from the first shelf
    // on.
    return [...this.#capsules].flatMap(([itemId, view]) => (itemId === except ? [] : view));
  }
}
