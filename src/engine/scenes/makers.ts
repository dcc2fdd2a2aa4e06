/*
 * Turns a kind and its look into a `Maker`, which holds a way to construct the node and the values
 * to set on it afterwards. `makerOf` picks the function for the kind from a table, hands it the
 * look and the lookups for pictures, styles and translations, and merges its values with those
 * that any kind may have. Nearly all lookups happen while the `Maker` is built, so nodes made from
 * one record share their results.
 */
import type { Assets } from '../content/assets.ts';
import type { Content } from '../content/content.ts';
import type { Game } from '../game/game.ts';
import { AreaNode } from '../input/area.ts';
import { ButtonNode } from '../input/button.ts';
import { FieldNode } from '../input/field.ts';
import { ListNode } from '../input/list.ts';
import { ScrollBarNode } from '../input/scroll-bar.ts';
import { Shape } from '../input/shape.ts';
import { SliderNode } from '../input/slider.ts';
import { ToggleNode } from '../input/toggle.ts';
import { SoundNode } from '../media/sound-node.ts';
import type { VoiceCategory } from '../media/sounds.ts';
import { VideoNode } from '../media/video-node.ts';
import { FillNode } from '../nodes/fill.ts';
import { MeshNode } from '../nodes/mesh.ts';
import { SceneNode } from '../nodes/node.ts';
import { ProgressNode } from '../nodes/progress.ts';
import { RenderTargetNode, TextureNode } from '../nodes/render-target.ts';
import { FramesNode, StretchSpriteNode, TileSpriteNode } from '../nodes/sprite-kinds.ts';
import { SpriteNode } from '../nodes/sprite.ts';
import { TextNode } from '../text/text-node.ts';
import type { Kind, Look } from './vocabulary.ts';

/** Makes the nodes of one record: all of them by `make`, and then with these values. */
export interface Maker {
  make(game: Game): SceneNode;
  readonly values: object;
}

/** What every kind of node has. */
const common = [
  'id', 'order', 'visible', 'blend', 'pivotX', 'pivotY', 'angle', 'skewX', 'skewY', 'alpha', 'color', 'timeScale',
  'brightness', 'contrast', 'saturation', 'hue',
] as const; // prettier-ignore

export function makerOf(kind: Kind, look: Look, content: Content, assets: Assets): Maker {
  // The wrappers call `picture` and `style` on `assets` itself, so they keep their `this`;
  // spreading copies only own properties and would miss methods of a class. Translations come from
  // `content` instead.
  const { make, values } = makers[kind](look, {
    ...assets,
    picture: (name) => assets.picture(name),
    style: (name) => assets.style(name),
    translate: (key) => content.translate(key),
  });
  // Tests for presence, not truth: an `alpha` of 0 or a `visible` of false is passed on, while a
  // name missing from the look adds no key and leaves the node's own default.
  const own = common.flatMap((name) => (name in look ? [[name, look[name]]] : []));
  // Without a name for the shape this is falsy, and spreading it below adds nothing.
  const shape = look.shape && content.picture(look.shape);
  // Later spreads win, so a value given by the kind overrules a common one of the same name.
  return { make, values: { ...Object.fromEntries(own), ...(shape && { shape: new Shape(shape, content.downloads.files) }), ...values } };
}

/**
 * For classes that need only the game. The names and types of the values are checked against the
 * node class; undefined is allowed, as for a missing `snap`, and stays in as a key.
 */
const of = <N extends SceneNode>(kind: new (game: Game) => N, values: { readonly [K in keyof N]?: N[K] | undefined } = {}): Maker => ({
  make: (game) => new kind(game),
  values,
});

/**
 * The type asks for an entry for every `Kind`, so a kind without a maker does not compile.
 * Defaults in the parameters apply only where the look has undefined.
 */
const makers: { readonly [K in Kind]: (look: Look, content: Pick<Content, 'picture' | 'style' | 'translate'>) => Maker } = {
  container: () => of(SceneNode),
  holder: () => of(SceneNode),
  clip: () => of(SceneNode, { clip: true }),
  button: () => of(ButtonNode),
  // The cast checks nothing at run time: any other word in the look reaches the node as it is.
  list: ({ snap, padding = 0 }) => of(ListNode, { snap: snap as ListNode['snap'], padding }),
  toggle: ({ checked = false }) => of(ToggleNode, { checked }),
  slider: ({ value = 0 }) => of(SliderNode, { value }),
  area: () => of(AreaNode),
  // The pictures are arguments of the constructor, so they can't go into `values`; they are looked
  // up anew for each node.
  scrollBar: ({ picture = '', track = '' }, content) => ({
    make: (game) => new ScrollBarNode(game, content.picture(picture), content.picture(track)),
    values: {},
  }),
  fill: () => of(FillNode),
  // Only a look with `stretch` gets a `StretchSpriteNode`; otherwise the alignment is dropped.
  sprite({ picture = '', stretch, alignX = 0.5, alignY = 0.5 }, content) {
    const shown = content.picture(picture);
    return stretch ? of(StretchSpriteNode, { shown, stretch: stretch as 'fit' | 'pan', alignX, alignY }) : of(SpriteNode, { shown });
  },
  tiles: ({ picture = '' }, content) => of(TileSpriteNode, { shown: content.picture(picture) }),
  // One name on each line: 'a\nb' gives two frames, starting with the first.
  frames: ({ pictures = '' }, content) => of(FramesNode, { frames: pictures.split('\n').map((name) => content.picture(name)), frame: 0 }),
  mesh: ({ picture = '', pointsAcross, pointsDown, points = [] }, content) =>
    of(MeshNode, { shown: content.picture(picture), columns: pointsAcross, rows: pointsDown, points }),
  target: ({ mode = 'always', keeps = false }) => of(RenderTargetNode, { mode: mode as RenderTargetNode['mode'], keeps }),
  copy: () => of(TextureNode),
  video: ({ media = '', loop = false, volume = 1, playing = false }) => of(VideoNode, { loop, volume, source: media, playing }),
  speaker: ({ media = '', loop = false, volume = 1, category = 'effect', playing = false }) =>
    of(SoundNode, { soundName: media, wish: { loop, volume, category: category as VoiceCategory }, playing }),
  progress: ({ picture = '', value = 0, toward = 'right' }, content) =>
    of(ProgressNode, { shown: content.picture(picture), value, toward: toward as ProgressNode['toward'] }),
  // `text` and `style` are taken out of the rest, so the constructor gets the style that was
  // looked up instead of its name. The text follows in `values`, translated once.
  text({ text = '', style = '', ...look }, content) {
    const textLook = { ...look, style: content.style(style) };
    return { make: (game) => new TextNode(game, textLook), values: { text: content.translate(text) } };
  },
  field({ style = '', hint = '', maxLength = 100, inputType = 'text', ...look }, content) {
    const textLook = { ...look, style: content.style(style) };
    return { make: (game) => new FieldNode(game, textLook), values: { inputType, maxLength, hint: content.translate(hint) } };
  },
};
