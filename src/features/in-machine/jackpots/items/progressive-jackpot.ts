import { curves } from '../../../../engine/actions/easing.ts';
import type { SceneNode } from '../../../../engine/nodes/node.ts';
import type { Vector2D } from '../../../../engine/nodes/values.ts';
import { Screen } from '../../../../framework/screen/screen.ts';
import type { Host } from '../../../../runtime/host.ts';
import { Category, logger } from '../../../../runtime/log.ts';
import { move } from '../../../../runtime/steps.ts';
import { userBonuses } from '../../../../store/user-bonuses/api.ts';
import type { JackpotsProgress } from './progress.ts';

const log = logger('ProgressiveJackpot', Category.MACHINE);
/** In front of everything that flies beside it. */
const flightOrder = 1000;

/** What a game's panel must be able to do. Points are those of the screen. */
export interface ProgressivePanelView {
  updateJackpotProgress(jackpotType: number, count: number): void;
  updateJackpotAmount(jackpotType: number, from: number, to: number): Promise<void>;
  getProgressItemWorldPosition(jackpotType: number, count: number): Vector2D;
  getProgressItemWidth(jackpotType: number, count: number): number;
}
/** An item on its way into the panel. */
export interface ItemView {
  readonly content: SceneNode;
  /** Without one, 0, it keeps its size. */
  readonly itemWidth: number;
  readonly flyingAnimationDuration: number;
  setItemView(jackpotType: number): Promise<void>;
  setFlyingState(jackpotType: number): void;
}
interface WonItems {
  readonly jackpotType: number;
  readonly itemsAmount: number;
}
interface WinItemPlacement {
  /** Which of the game's item views flies. */
  readonly winItemViewTag: string;
  readonly winItemStartWorldPosition: Vector2D;
}
interface AmountUpdate {
  readonly jackpotType: number;
  readonly amount: number;
}

/** Jackpots of a game that fill with items: lets found items fly to their places, amounts grow, and collects what is won. */
export class ProgressiveJackpot {
  constructor(
    private readonly host: Host,
    private readonly panelView: ProgressivePanelView,
    private readonly jackpotModel: JackpotsProgress,
    private readonly itemViews: (host: Host, tag: string) => Promise<ItemView | undefined>,
  ) {}

  async showItemFlyingAnimAndUpdateProgress({ jackpotType, itemsAmount }: WonItems, placement: WinItemPlacement): Promise<void> {
    const jackpot = this.#jackpotOf(jackpotType);
    if (!jackpot) return;
    const count = Math.min(jackpot.maxItemsCount, jackpot.currentItemsCount + itemsAmount);
    jackpot.currentItemsCount = count; // at once: what is found next flies to the place behind it
    const isThere = await this.host.run(async (me) => {
      const item = await me.wait(this.itemViews(me, placement.winItemViewTag), (late) => late?.content.dispose());
      if (!item) return false;
      await this.#fly(me, item, placement.winItemStartWorldPosition, jackpotType, count);
      return true;
    });
    if (isThere) this.panelView.updateJackpotProgress(jackpotType, count);
  }

  /** Amounts only grow. */
  async updateJackpotAmount({ jackpotType, amount }: AmountUpdate): Promise<void> {
    const jackpot = this.#jackpotOf(jackpotType);
    if (!jackpot) return log.warn(`There is no jackpot of the type ${jackpotType} whose amount could change`);
    const before = jackpot.coinsAmount;
    if (amount <= before) return;
    jackpot.coinsAmount = amount; // first, or a smaller update meanwhile would take it back
    await this.panelView.updateJackpotAmount(jackpotType, before, amount);
  }

  async collectProgressiveJackpot(bonusIds: readonly string[] | undefined): Promise<boolean> {
    if (!bonusIds?.length) {
      log.warn('ProgressiveJackpot: failed to collect undefined or empty bonusIds');
      return false;
    }
    const collected = await this.host.get(userBonuses).batchCollect(bonusIds, 'PROGRESSIVE_JACKPOT');
    if (collected.every(Boolean)) return true;
    log.warn('ProgressiveJackpot: collect bonuses failed');
    return false;
  }

  #jackpotOf(type: number) {
    return this.jackpotModel.jackpots.find(({ jackpotType }) => jackpotType === type);
  }

  async #fly(me: Host, item: ItemView, from: Vector2D, jackpotType: number, count: number): Promise<void> {
    const { flights } = me.get(Screen);
    const node = me.own(item.content);
    Object.assign(node, flights.fromScreen(from), { order: flightOrder });
    flights.add(node);
    await me.wait(item.setItemView(jackpotType));
    const to = flights.fromScreen(this.panelView.getProgressItemWorldPosition(jackpotType, count));
    const scale = item.itemWidth > 0 ? this.panelView.getProgressItemWidth(jackpotType, count) / item.itemWidth : node.scaleX;
    item.setFlyingState(jackpotType);
    await me.animate(move(node, { ...to, scale }, item.flyingAnimationDuration, curves.in));
  }
}
