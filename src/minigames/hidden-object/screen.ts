/** The picture with its things, the row of what is looked for, the clock and the hints. */

import type { SceneNode } from '../../engine/nodes/node.ts';
import type { Vector2D } from '../../engine/nodes/values.ts';
import { purseParts } from '../../framework/motion/coins.ts';
import { drawAbove, flyTo, middleIn, pulse, sound } from '../../framework/motion/motion.ts';
import { PictureHolder } from '../../framework/views/pictures.ts';
import { build, button, counted, holder, label, type Part, sceneView, sprite, states, type View } from '../../framework/views/view.ts';
import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { range } from '../../runtime/numbers.ts';
import { linear, play } from '../../runtime/steps.ts';
import { fillSlots, formatRoundTime } from './model.ts';
import { type ItemLooks, looksOf, ownPictures } from './story-art.ts';
import { type Shape, things } from './study.ts';
import { ITEMS_TO_FOUND_VOLUME } from './theme.ts';

const log = logger('HiddenObjectMainScreenView', Category.FEATURE);

const slots = range(ITEMS_TO_FOUND_VOLUME);
type Holders<Name extends string> = Record<`${Name}${number}`, Part<SceneNode>>;
const holders = <Name extends string>(name: Name, count: number, id: string) =>
  Object.fromEntries(range(count).map((i) => [`${name}${i}`, holder(`${id}${i}`)])) as Holders<Name>;

const named = {
  area: button('touchArea'),
  items: holder('itemPlaceholder'),
  lying: holder('roomLying'),
  upright: holder('roomUpright'),
  found: label('foundTxt'),
  time: label('timeTxt'),
  timer: states('timer', 'static', '10secLeft'),
  timerSounds: states('timerSounds', '10secLeftSound'),
  alert: states('hintTimeIndication', '5secLeft'),
  bubble: states('bubble', 'showBublbe'),
  hint: counted(button('hintBtn')),
  hints: label('hintsTxt'),
  bulb: states('hintBulb', 'lit', 'dark', 'more'),
  particle: holder('hintParticle'),
  particleState: states('hintParticleState', 'show', 'hide'),
  highlight: holder('highlight'),
  highlightState: states('highlightState', 'hidden', 'shines'),
  miss: holder('missMark'),
  missState: states('missMarkState', 'hidden', 'shown'),
  music: states('backgroundSound', 'on', 'off'),
  ...purseParts,
  info: counted(button('infoBtn')),
  close: counted(button('closeBtn')),
};
export const parts: typeof named & Holders<'item'> & Holders<'slot'> = {
  ...named,
  ...holders('item', things.length, 'item_'),
  ...holders('slot', ITEMS_TO_FOUND_VOLUME, 'Slot_'),
};
export type ScreenView = View<typeof parts>;

const GoalItem = sceneView('HO/MainScreen/sceneGoalItem.object', {
  look: states('goalItem', 'empty', 'wanted', 'found'),
  icon: sprite('goalIcon'),
  name: label('goalTxt'),
});

async function showOwnPictures(host: Host, view: ScreenView): Promise<void> {
  const { ofItem, ofRoom } = await ownPictures(host);
  for (const shape of ['lying', 'upright'] satisfies Shape[]) void new PictureHolder(host, view[shape]).load(ofRoom(shape));
  for (const i of things.keys()) void new PictureHolder(host, view[`item${i}`]!, 'fit').load(ofItem(i));
}

/** Units round its middle in which a finger means a thing, however small it is. */
const fingertip = 40;

/** The round clock. It tells only whole seconds, and the last ten of them loudly. */
export function roundClock(view: Pick<ScreenView, 'time' | 'timer' | 'timerSounds' | 'alert' | 'bubble'>) {
  let shown = 0;
  let isAlert = false;
  return (ms: number, hintsCount: number): void => {
    const left = Math.max(0, ms);
    const seconds = Math.trunc(left / 1000);
    if (seconds === shown) return;
    shown = seconds;
    view.time.text = formatRoundTime(left);
    if (seconds === 8 && hintsCount > 0) view.bubble.state = 'showBublbe';
    if (left >= 10_000) return void (view.timer.state = 'static');
    if (!isAlert) view.alert.state = '5secLeft';
    isAlert = true;
    view.timer.state = '10secLeft';
    view.timerSounds.state = '10secLeftSound';
  };
}

export class MainScreen {
  readonly setTimeLeft;
  #slots: (string | undefined)[] = slots.map(() => undefined);
  /** Found things on their way; their slots wait for them. */
  readonly #flying = new Set<string>();
  readonly #goals;

  static async open(host: Host, view: ScreenView, items: readonly string[]): Promise<MainScreen> {
    log.info('Setting model');
    log.info('Init click handler');
    host.start(() => showOwnPictures(host, view));
    const goals = await Promise.all(
      slots.map((i) => build(host, GoalItem, view[`slot${i}`]!.find('SlotPlaceholder') ?? view[`slot${i}`]!)),
    );
    return new MainScreen(host, view, goals, await looksOf(host, items));
  }

  private constructor(
    private readonly host: Host,
    private readonly view: ScreenView,
    goals: readonly View<typeof GoalItem.parts>[],
    private readonly looks: ItemLooks,
  ) {
    this.#goals = goals;
    this.setTimeLeft = roundClock(view);
  }

  /** What the player is asked to find now. */
  get goals(): readonly string[] {
    return this.#slots.filter((id) => id !== undefined);
  }

  setCurrentItems(toFind: readonly string[]): void {
    const before = this.#slots;
    this.#slots = fillSlots(before, [...toFind, ...this.#flying]);
    for (const [i, id] of this.#slots.entries()) {
      const goal = this.#goals[i]!;
      if (id === before[i] && id !== undefined) continue;
      goal.look.state = id === undefined ? 'empty' : 'wanted';
      const look = id === undefined ? undefined : this.looks.get(id);
      goal.icon.shown = look?.picture;
      goal.name.text = look?.name ?? '';
      const indication = this.view[`slot${i}`]!.find('NewIndication');
      if (id !== undefined && indication) indication.state = 'show';
    }
  }

  setFoundItemsCount(found: number, total: number): void {
    this.view.found.text = `${found}/${total}`;
  }

  setHintsCount(count: number, canBuyMore: boolean): void {
    this.view.hints.text = String(count);
    this.view.bulb.state = count > 0 ? 'lit' : canBuyMore ? 'more' : 'dark';
  }

  /** Whether it lies in the picture at all. */
  has(id: string): boolean {
    return `item${Number(id)}` in this.view;
  }

  /** Things that were found before the page was closed have gone. */
  hide(found: readonly string[]): void {
    for (const id of found) if (this.has(id)) this.#item(id).visible = false;
  }

  /** What a finger on this point of the screen means: the nearest of the things that are looked for. */
  itemAt(point: Vector2D, goals: readonly string[]): string | undefined {
    const near = goals.flatMap((id) => {
      const node = this.#item(id);
      const { x, y } = node.fromScreen(point);
      const distance = Math.hypot(x - node.width / 2, y - node.height / 2);
      return distance <= Math.max(fingertip, 0.56 * node.width) ? { id, distance } : [];
    });
    return near.sort((a, b) => a.distance - b.distance)[0]?.id;
  }

  /** It jumps out of the picture and into its slot. */
  async collect(id: string): Promise<void> {
    const [node, slot] = [this.#item(id), this.#slots.indexOf(id)];
    const goal = this.#goals[slot];
    drawAbove(node)();
    this.#flying.add(id);
    await this.host.animate(
      sound('HO/MainScreen/found'),
      pulse(node, 1.4),
      goal && flyTo(node, goal.icon, 460, undefined, { x: 0, y: -120 }),
      () => void (node.visible = false),
      goal && play(goal.look, 'found'),
    );
    this.#flying.delete(id);
  }

  /** A light flies from the hints to the thing, and stays with it for a moment. */
  async showHint(id: string): Promise<void> {
    const { view, host } = this;
    const node = this.#item(id);
    Object.assign(view.particle, middleIn(view.particle.parent!, view.hints));
    view.particleState.state = 'show';
    await host.animate(flyTo(view.particle, node, 500, linear));
    view.particleState.state = 'hide';
    this.highlight(id);
  }

  highlight(id: string): void {
    const { highlight, highlightState } = this.view;
    Object.assign(highlight, middleIn(highlight.parent!, this.#item(id)));
    highlightState.state = 'shines';
  }

  showMiss(point: Vector2D): void {
    const { miss, missState } = this.view;
    Object.assign(miss, miss.parent!.fromScreen(point));
    missState.state = 'shown';
  }

  disableItems(): void {
    this.view.area.enabled = false;
  }
  enableItems(): void {
    this.view.area.enabled = true;
  }

  #item(id: string): SceneNode {
    return this.view[`item${Number(id)}`]!;
  }
}
