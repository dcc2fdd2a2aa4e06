import { Game } from '../../engine/game/game.ts';
import { solid } from '../../engine/input/touch.ts';
import { changePlace, layOut, placeOf, settle } from '../../engine/layout/layout.ts';
import { FillNode } from '../../engine/nodes/fill.ts';
import { SceneNode } from '../../engine/nodes/node.ts';
import type { Rectangle, Vector2D } from '../../engine/nodes/values.ts';
import { type Host, IFrames } from '../../runtime/host.ts';
import { move } from '../../runtime/steps.ts';
import { type OwlPose, owlPoses } from '../look/owl-poses.ts';
import { filling } from '../screen/place.ts';
import { type Art, bindImage, bindText } from '../views/dynamic-art.ts';
import { holds, holdsWhole, isOnScreen, isSeen, listAround, middleOf } from '../views/nodes.ts';
import { build, button, holder, label, optional, type SceneView, sceneView, states } from '../views/view.ts';
import { boxIn, TutorialFadeNode } from './fade.ts';
import { farthest, placeForSpeech, type Side, sides, type SpeechPlace } from './speech-place.ts';

/** A node, or its id; a path such as "options/txtContainer" finds one below another. */
export type Target = SceneNode | string;

const fingerPositions = {
  Center: [0.5, 0.5],
  Left: [0.1, 0.5],
  Right: [0.9, 0.5],
  BottomLeft: [0.15, 0.85],
  BottomCenter: [0.5, 0.85],
  BottomRight: [0.85, 0.85],
} as const;
export type TutorialFingerPosition = keyof typeof fingerPositions;

export interface Mask {
  readonly scene: SceneView;
  readonly position?: Vector2D;
  readonly over?: readonly Target[];
}

export interface Speech {
  /** As the player reads it, or from a dynamic asset. */
  readonly text?: Art;
  /** A picture of a whole bubble, in place of the text, which stands there until it has come. */
  readonly bubbleImage?: Art;
  /** On which side of the bubble the mascot stands; `Left` unless said. */
  readonly mascot?: 'Left' | 'Right' | 'Invisible';
  /** A feature's own character. */
  readonly mascotPicture?: Art;
  readonly mascotScale?: number;
  readonly mascotPose?: OwlPose;
  /** Unless said it keeps away from what is highlighted. */
  readonly bubbleAt?: Side;
  readonly bubbleOffset?: Vector2D;
}

const speechParts = {
  speech: holder('speech'),
  mascot: holder('mascot'),
  owl: optional(states('owl', ...owlPoses)),
  bubble: states('bubble', 'beside', 'below'),
  text: label('bubbleTxt'),
  image: holder('bubbleImage'),
};
const SpeechLeft = sceneView('FeatureToolkit/Onboarding/sceneMascotLeft.object', speechParts);
const SpeechRight = sceneView('FeatureToolkit/Onboarding/sceneMascotRight.object', speechParts);
const Finger = sceneView('FeatureToolkit/Onboarding/scenePointer.object', { pointer: states('pointer', 'left', 'right') });
const Ring = sceneView('FeatureToolkit/Onboarding/sceneHighlight.object', { ring: holder('highlight') });
const Image = sceneView('FeatureToolkit/Onboarding/sceneImage.object', { image: holder('imageHolder') });
const TouchArea = sceneView('FeatureToolkit/Onboarding/sceneTouchArea.object', { area: button('tutorialBtn') });

const shapes = ['wide', 'narrow', 'upright'] as const;

/** Units by which a button sways and swells at rest. Speech does not look for another place then, for which it is laid out anew. */
const sway = 8;

/** Whether this shape of screen has a place for it, and for all that it lies in. */
const hasPlace = (node: SceneNode): boolean => !node.isGone && (!node.parent || hasPlace(node.parent));
const isShown = (node: SceneNode): boolean => isSeen(node) && hasPlace(node);

/** A look through the whole screen costs too much for each frame. */
const framesBetweenLooks = 10;

/** The layer on which a tutorial plays. All that a step puts there goes with the host that it hands in. */
export class TutorialStage {
  readonly fadeNode: TutorialFadeNode;
  /** Above the fade, for a feature's own views. */
  readonly views: SceneNode;
  /** For buttons that are free also while a tap anywhere goes on, such as SKIP. */
  readonly front: SceneNode;
  /** So that highlight, finger and trigger mean the same node, also where more with its id come meanwhile. */
  readonly #found = new Map<string, SceneNode>();
  #masked: SceneNode | undefined;

  constructor(host: Host, into: SceneNode) {
    const layer = host.own(filling(into));
    layer.order = 1;
    this.fadeNode = Object.assign(new TutorialFadeNode(into.game), { alpha: 0, visible: false });
    layer.add(this.fadeNode);
    this.views = filling(layer);
    this.front = filling(layer);
    host.on(host.get(IFrames), () => this.fadeNode.update());
  }

  /** The foremost such node that is on the screen; of a list's rows one that can be seen whole, or else at least to its middle. */
  find(host: Host, target: Target): SceneNode | undefined {
    if (typeof target !== 'string') return target.isDisposed || !isOnScreen(target) || !isShown(target) ? undefined : target;
    const known = this.#found.get(target);
    if (known && this.find(host, known)) return known;
    const [first, ...rest] = target.split('/');
    settle(this.views.game);
    const roots = host
      .get(Game)
      .screen.all(SceneNode)
      .filter(({ id }) => id === first);
    const seen = roots.flatMap((root) => (rest.length > 0 ? (root.find(rest.join('/')) ?? []) : root)).filter(isShown);
    const list = seen.map(listAround).at(-1);
    const rows = seen.filter((one) => !list || (listAround(one) === list && holds(list, middleOf(one))));
    const node = rows.findLast((one) => !list || holdsWhole(list, one)) ?? rows.at(-1) ?? seen.at(-1);
    if (node) this.#found.set(target, node);
    host.own(() => this.#found.delete(target));
    return node;
  }

  /** Stays until it is changed. Even at 0 it keeps fingers away, until `removeFade`. */
  fade(host: Host, alpha: number, ms = 300): Promise<void> {
    this.fadeNode.visible = true;
    return host.animate(move(this.fadeNode, { alpha }, ms));
  }
  async removeFade(host: Host, ms = 300): Promise<void> {
    if (this.fadeNode.visible) await this.fade(host, 0, ms);
    this.fadeNode.visible = false;
  }

  /** The nodes stay bright, and fingers reach them, as soon as they are there. One within another has no ring of its own. */
  async highlight(host: Host, ...targets: readonly Target[]): Promise<void> {
    const { highlighted } = this.fadeNode;
    const isLit = ({ parent }: SceneNode): boolean => parent !== undefined && (highlighted.has(parent) || isLit(parent));
    for (const target of targets) {
      let lit: SceneNode | undefined;
      const light = (node: SceneNode | undefined) => {
        if (node === lit) return;
        if (lit) highlighted.delete(lit);
        if (node) highlighted.add(node);
        lit = node;
      };
      light(this.find(host, target));
      host.own(() => light(undefined));
      const { ring } = await build(host, Ring, this.views);
      ring.visible = false;
      this.#follow(host, target, (node) => {
        light(node);
        ring.visible = !isLit(node);
        const { x, y, width, height } = boxIn(this.views, node, 10);
        Object.assign(ring, { layout: undefined }).place(x + width / 2, y + height / 2, width, height);
      });
    }
  }

  async finger(host: Host, target: Target, position: TutorialFingerPosition = 'BottomCenter'): Promise<void> {
    const { pointer } = await build(host, Finger, this.views);
    pointer.visible = false;
    const [across, down] = fingerPositions[position];
    this.#follow(host, target, (node) => {
      const { x, y, width, height } = boxIn(this.views, node);
      const side = x + across * width > this.views.width / 2 ? 'right' : 'left';
      const turn = side === 'left' ? 1 : -1;
      // At the lower edge there is no room for the hand: it comes from the middle of the screen.
      const isFromSide = y + down * height > this.views.height - 120;
      const [part, along] = isFromSide ? [0.5 + 0.42 * turn, 0.5] : [across, down];
      Object.assign(pointer, { x: x + part * width, y: y + along * height, angle: isFromSide ? -54 * turn : 0, visible: true });
      if (pointer.state !== side) pointer.state = side;
    });
  }

  async speak(
    host: Host,
    { text, bubbleImage, mascot = 'Left', mascotPicture, mascotScale = 1, mascotPose = 'rests', bubbleAt, bubbleOffset }: Speech,
  ): Promise<void> {
    const view = await build(host, mascot === 'Right' ? SpeechRight : SpeechLeft, this.views);
    view.mascot.visible = mascot !== 'Invisible';
    view.mascot.scale = mascotScale;
    if (view.owl) view.owl.state = mascotPose;
    view.bubble.visible = text !== undefined;
    view.image.visible = false;
    const own = [view.speech.layout, view.bubble.layout];
    /** With units for the bubble all of it stands in a column, else in a row. Answers how large it is. */
    const arrange = (column?: number) => {
      [view.speech.layout, view.bubble.layout] = own;
      for (const shape of column ? shapes : []) {
        changePlace(view.speech, shape, { flow: 1 });
        changePlace(view.bubble, shape, { size: [{ share: 0, units: column! }, placeOf(view.bubble)!.size[1]] });
      }
      view.bubble.state = column ? 'below' : 'beside';
      view.speech.layout?.contentResized(view.speech);
      settle(this.views.game);
      const { width, height } = view.speech;
      return { width, height };
    };
    let place: SpeechPlace = { x: 0, y: 0, scale: 1 };
    let said = '';
    let seen: readonly number[] = [];
    const findPlace = () => {
      const targets = this.#spokenOf();
      const { width, height } = this.views;
      const says = `${view.text.text} ${view.bubble.visible} ${view.image.visible}`;
      const now = [width, height, ...targets.flatMap((one) => [one.x, one.y, one.width, one.height])];
      const hasMoved = now.length !== seen.length || now.some((value, i) => Math.abs(value - seen[i]!) > sway);
      if (says === said && !hasMoved) return;
      [said, seen] = [says, now];
      arrange((place = placeForSpeech(this.views, targets, arrange)).column);
    };
    const stand = () => {
      if (!bubbleAt) findPlace();
      const y = bubbleAt ? sides[bubbleAt] * farthest(this.views, view.speech.height) : place.y;
      Object.assign(view.speech, { x: place.x + (bubbleOffset?.x ?? 0), y: y + (bubbleOffset?.y ?? 0), scale: place.scale });
    };
    host.on(host.get(IFrames), stand);
    if (bubbleImage)
      host.start(async (me) => {
        view.image.visible = await bindImage(me, bubbleImage, view.image);
        if (view.image.visible) view.bubble.visible = false;
      });
    await Promise.all([text && bindText(host, text, view.text), mascotPicture && bindImage(host, mascotPicture, view.mascot)]);
  }

  /** A large picture in the middle. A step can hear its taps, and hide it. */
  async image(host: Host, art: Art): Promise<SceneNode> {
    const { image } = await build(host, Image, this.views);
    await bindImage(host, art, image);
    return image;
  }

  /** A view in place of the fade, with its `maskNode` at a point, or round the first of the nodes that is on the screen. */
  async mask(host: Host, { scene, position, over = [] }: Mask): Promise<void> {
    const parts = { maskNode: scene.parts['maskNode'] ?? holder('maskNode') };
    const { maskNode } = await build(host, { path: scene.path, parts }, this.views);
    Object.assign(maskNode, position);
    const node = over.map((target) => this.find(host, target)).find(Boolean);
    if (node) {
      this.#masked = node;
      host.own(() => (this.#masked = undefined));
      for (const side of maskNode.all(FillNode)) side.touch = solid;
      maskNode.layout = undefined;
      this.#follow(host, node, () => {
        const { x, y, width, height } = boxIn(this.views, node, 6);
        maskNode.place(x + width / 2, y + height / 2, width, height);
        layOut(maskNode);
      });
    }
    this.fadeNode.hidden = true;
    host.own(() => void (this.fadeNode.hidden = false));
  }

  /** Waits for a tap anywhere, which reaches nothing but what lies in `front`. */
  async tap(host: Host): Promise<void> {
    await host.run(async (me) => me.next((await build(me, TouchArea, this.views)).area.tapped));
  }

  /** Bars and lists may build a node late, or anew while it is spoken of: then the new one takes its place. */
  #follow(host: Host, target: Target, stand: (node: SceneNode) => void): void {
    let node = this.find(host, target);
    let frames = 0;
    const follow = () => {
      const isThere = node && !node.isDisposed && isShown(node);
      if (!isThere && frames++ % framesBetweenLooks === 0) node = this.find(host, target) ?? node;
      if (node && !node.isDisposed && isOnScreen(node)) stand(node);
    };
    settle(this.views.game);
    follow();
    host.on(host.get(IFrames), follow);
  }

  /** The boxes of all that is highlighted. */
  #spokenOf = (): Rectangle[] =>
    [...this.fadeNode.highlighted, ...(this.#masked ? [this.#masked] : [])]
      .filter(({ isDisposed }) => !isDisposed)
      .map((node) => boxIn(this.views, node));
}
