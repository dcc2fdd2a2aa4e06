import { isInside, solid, type Touch, Touches } from '../../engine/input/touch.ts';
import { changePlace } from '../../engine/layout/layout.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import { type Host, IFrames, perSession } from '../../runtime/host.ts';
import { OwnedList } from '../../runtime/observable.ts';
import { after, Signal } from '../../runtime/signal.ts';
import { isVeiled } from '../popups/veil.ts';
import { noticeHolds } from '../screen/hold-notices.ts';
import { placeOf } from '../screen/place.ts';
import { type Art, type AssetReference, bindImage, bindText } from '../views/dynamic-art.ts';
import { type RewardFace, rewardParts, showReward } from '../views/kit-views.ts';
import { isOnScreen } from '../views/nodes.ts';
import {
  build,
  holder,
  label,
  loadView,
  type Parts,
  type SceneView,
  sceneView,
  touchElsewhere,
  type View,
  type ViewOf,
} from '../views/view.ts';
import { keepBeside } from './tip-position.ts';

const Bubble = sceneView('FeatureToolkit/Tooltip/sceneTooltipBg.object', { ground: holder('tooltipBg'), lines: holder('tooltipBgHolder') });
const Image = sceneView('FeatureToolkit/Tooltip/sceneTooltipImage.object', { image: holder('tooltipImage') });
const Text = sceneView('FeatureToolkit/Tooltip/sceneTooltipText.object', { text: label('tooltipText') });
const TextBlock = sceneView('FeatureToolkit/Tooltip/sceneTooltipTextBlock.object', { text: label('tooltipText') });
const Items = sceneView('FeatureToolkit/Tooltip/sceneTooltipItems.object', { items: holder('tooltipItems') });
const Item = sceneView('FeatureToolkit/Tooltip/sceneTooltipItem.object', rewardParts);

/** Builds a piece of a tooltip into its column. A feature's own is `(host, into) => build(host, MyView, into)`. */
export type TooltipPart = (host: Host, into: SceneNode) => Promise<unknown>;

export const tooltipImage =
  (image: Art): TooltipPart =>
  async (host, into) =>
    bindImage(host, image, (await build(host, Image, into)).image);

/** A text as it stands, or one from a dynamic asset. Unless said, the asset is named like the text. */
type TipText = string | (Pick<AssetReference, 'assetName'> & Partial<AssetReference>);
const artOf = (text: TipText): Art => (typeof text === 'string' ? text : { assetId: text.assetName, ...text });

/** One large line. */
export const tooltipText =
  (text: TipText): TooltipPart =>
  async (host, into) =>
    bindText(host, artOf(text), (await build(host, Text, into)).text);

/** Sentences. */
export const tooltipTextBlock =
  (text: TipText): TooltipPart =>
  async (host, into) =>
    bindText(host, artOf(text), (await build(host, TextBlock, into)).text);

/** Rewards, three in a row. A feature's own rows may stand between them. */
export const tooltipItems =
  (all: readonly (RewardFace | { readonly row: TooltipPart })[]): TooltipPart =>
  async (host, into) => {
    const { items } = await build(host, Items, into);
    let line: SceneNode | undefined;
    for (const item of all) {
      if ('row' in item) {
        await item.row(host, items);
        line = undefined;
        continue;
      }
      if (!line || line.children.length === 3) line = (await build(host, ItemLine, items)).line;
      showReward(host, await build(host, Item, line), item);
    }
  };
const ItemLine = sceneView('FeatureToolkit/Tooltip/sceneTooltipItemLine.object', { line: holder('tooltipLine') });

/**
 * The next touch takes the tip away, on the tip itself when the finger has left: a button there has its tap first. So does the
 * target, whose tap would open the tip again.
 */
function nextTouch(host: Host, tip: SceneNode, target: SceneNode): Signal {
  const touched = new Signal();
  const { began, ended } = host.get(Touches);
  let last: Touch | undefined;
  host.on(began, (touch) => void (last = touch));
  host.on(ended, (touch) => touch === last && touched.emit());
  host.on(touchElsewhere(tip), (touch) => {
    tip.hidden = true;
    if (!isInside(target, touch)) touched.emit();
  });
  return touched;
}

/** Those on the screen, the latest last. */
export const openTips = perSession(() => new OwnedList<SceneNode>());

/**
 * A view that stands beside a node, and goes by itself: with the next touch anywhere, unless it isn't `isTouchable`, after some
 * time, when it is `done`, or when another one comes. One without a time of its own keeps no popup open whose time is over.
 */
export const tooltip = <N extends Parts>(
  host: Host,
  target: SceneNode,
  scene: SceneView<N>,
  fill: (view: View<N>, host: Host) => unknown,
  ms = Infinity,
  isTouchable = true,
  done = new Signal(),
): Promise<unknown> =>
  host.run(async (me) => {
    const { open, began } = me.get(noticeHolds);
    me.on(began, () => me.end());
    const { view, root } = await loadView(me, scene);
    await fill(view, me);
    if (open.value.length > 0 && isVeiled(target)) return undefined; // it lies behind what has opened
    root.touch ??= solid; // nobody sees what lies behind it
    const place = placeOf(me);
    place?.view.add(root);
    keepBeside(me, root, target);
    const tips = me.get(openTips);
    tips.add(me, root);
    const passed = new Signal();
    // One tip at a time, and none whose target a list has scrolled away.
    me.on(me.get(IFrames), () => void ((tips.value.at(-1) !== root || !isOnScreen(target)) && passed.emit()));
    const late = ms === Infinity && place ? place.timeOver : after(ms);
    return me.choice({ ...(isTouchable && { touch: nextTouch(me, root, target) }), done, passed, late });
  });

/** Upright there is little room above most targets, and more beside it: longer sentences get wide there, not high. */
const [mostInTwoLines, wideTip] = [40, 400];

/**
 * A bubble beside a node, until the next touch or for some milliseconds: `showTip(host, view.lock, 'Opens at level 12')`,
 * or of several parts: `[tooltipText('GRAND PRIZE'), tooltipItems(rewards)]`. With `open` a tap on the bubble opens something,
 * and other touches leave it.
 */
export function showTip(
  host: Host,
  target: SceneNode,
  content: string | readonly TooltipPart[],
  ms?: number,
  isTouchable?: boolean,
  open?: () => unknown,
): Promise<unknown> {
  const done = new Signal();
  const fill = async ({ ground, lines }: ViewOf<typeof Bubble>, me: Host) => {
    if (typeof content === 'string' && content.length > mostInTwoLines) changePlace(lines, 'upright', { minSize: [wideTip, 0] });
    for (const part of typeof content === 'string' ? [tooltipTextBlock(content)] : content) await part(me, lines);
    if (open) me.on(ground.tapped, () => (open(), done.emit()));
  };
  return tooltip(host, target, Bubble, fill, ms, isTouchable && !open, done);
}
