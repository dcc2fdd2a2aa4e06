import { Game } from '../../../engine/game/game.ts';
import { ScrollViewNode } from '../../../engine/input/scroll-view.ts';
import { SceneNode } from '../../../engine/nodes/node.ts';
import { feature } from '../../../framework/feature.ts';
import { NavigationStack } from '../../../framework/screen/navigation.ts';
import { isGliding, middleOf } from '../../../framework/views/nodes.ts';
import { IDevice } from '../../../net/device.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { Random } from '../../../runtime/random.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { wait } from '../../../runtime/steps.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { perform } from '../../../shell/automation/gestures.ts';
import { describe } from '../../../shell/automation/items.ts';
import { pathOf } from '../../../shell/automation/reach.ts';
import { parameterIn } from '../../../shell/link.ts';
import { currencyOfSku, secondCurrencies } from '../../../store/balance/api.ts';
import { type Interaction, isClickable, isVisibleInRect, unvisited } from './elements.ts';

const log = logger('ExploratoryBot', Category.FEATURE);

/** Milliseconds between two touches, and how long the bot rests where a tool asks for it, to play there itself. */
const [pause, rest] = [400, 15_000];
/** Before one touch in so many a list is scrolled or the back button pressed; one in so many holds the finger down, as for auto spin. */
const [scrolls, returns, holds] = [12, 30, 25];
const swipes = ['RIGHT_TO_LEFT', 'BOTTOM_TO_UP', 'LEFT_TO_RIGHT', 'UP_TO_BOTTOM'] as const;

/** The same seed chooses the same way through the same screens: `?botSeed=7`. */
const seedOf = (host: Host): number => Number(parameterIn(host.get(IDevice).link ?? '', 'botSeed') ?? Date.now());

/** Answers calls of tools: see `Automation.handlers`. */
function answerTools(host: Host, path: string, answer: () => unknown): void {
  const handlers = globalThis.tessaron?.api.handlers;
  handlers?.set(path, () => JSON.stringify(answer()));
  host.own(() => void handlers?.delete(path));
}

/** The coins and currencies that the player sees, by SKU id. */
function tellBalances(host: Host): void {
  const [purse, currencies] = [host.get(wallet), host.get(secondCurrencies)];
  answerTools(host, '/bot/balances', () => ({
    [SkuId.COINS]: purse.shown,
    ...Object.fromEntries(Array.from(currencyOfSku, ([skuId, id]) => [skuId, currencies.getCurrencyBalance(id)])),
  }));
}

/** Units of the screen by which the finger slips with each tap: 8 points on a phone. */
const slip = 16;

/** Whether the node has noticed it, or a list that was still running has been stopped. */
function tap(node: SceneNode, random: Random): boolean {
  const angle = random.nextDouble() * 2 * Math.PI;
  const isMoving = isGliding(node);
  let hasNoticed = false;
  const notices = node.tapped.add(() => void (hasNoticed = true));
  perform(node, ['GTDrag', slip * Math.cos(angle), slip * Math.sin(angle), 0]);
  notices.dispose();
  return hasNoticed || (isMoving && node.game.touches.last?.hasScrolled === true);
}

/** Touches whatever can be touched, first what it hasn't touched yet. */
async function explore(host: Host): Promise<void> {
  const { screen } = host.get(Game);
  const random = new Random(seedOf(host));
  let history: Interaction[] = [];
  let touched: readonly string[] = [];
  answerTools(host, '/bot/touched', () => touched);
  const isReached = (node: SceneNode) =>
    isVisibleInRect(node, { x: 0, y: 0, width: screen.width, height: screen.height }) && describe(node).touchable;
  let taps = 0;
  /** Those since it was last asked for. */
  answerTools(host, '/bot/taps', () => {
    const count = taps;
    taps = 0;
    return count;
  });
  let wantsRest = false;
  answerTools(host, '/bot/rest', () => (wantsRest = true));
  for (;;) {
    await host.animate(wait(wantsRest ? rest : pause));
    wantsRest = false;
    const list = random.next(scrolls) === 0 && random.pick(screen.all(ScrollViewNode).filter(isReached));
    if (list) perform(list, ['GTSwipe', random.pick(swipes)!]);
    if (random.next(returns) === 0) host.get(NavigationStack).press();
    const all = screen
      .all(SceneNode)
      .filter((node) => isClickable(node) && isReached(node))
      .map((node) => ({ node, id: node.id, boundingRect: node.bounds() }));
    const unknown = all.filter(unvisited(history));
    if (unknown.length === 0) history = []; // once more from the beginning
    const chosen = random.pick(unknown.length > 0 ? unknown : all);
    if (!chosen) continue;
    const { node, ...interaction } = chosen;
    history.push(interaction);
    touched = [...touched.slice(-4), pathOf(node)];
    log.debug(`Touches ${node.id}`);
    if (random.next(holds) === 0) perform(node, ['GTLongClick', 1500]);
    else {
      taps++;
      const reached = node.game.touches.nodeAt(middleOf(node));
      if (!tap(node, random)) log.error(`A tap on ${pathOf(node)} did something else, at ${reached ? pathOf(reached) : 'nothing'}`);
    }
  }
}

export default feature({ always: [tellBalances, explore] });
