/**
 * The language in which scenes are written: plain data, made by functions. A scene stands beside the feature that
 * shows it and is compiled into a scene file.
 *
 *   // gift.scene.ts
 *   export default scene('Gift/Popup/sceneGift@.object',
 *     container({ states: { show: to({ alpha: [0, 1] }, 180), hide: to({ alpha: 0 }, 160, 'in') } },
 *       container({ size: [620, 440], fit: 0.92 },
 *         sprite('ui/popup-purple', { size: full }),
 *         text('gift_title', 'title', { at: 'top', y: 24 }),
 *         text('', 'amount', { id: 'coinsTxt', size: [400, 80] }),
 *         button('takeBtn', { at: 'bottom', y: -24, size: [280, 96] }, sprite('ui/button-green', { size: full }), text('COLLECT', 'button')))));
 *
 * Parts that come back (a green button with its caption, a popup with ribbon) are functions that return nodes.
 * Units: the screen is 720 high, or 720 wide when upright; x to the right, y down, angles clockwise, times in ms.
 */

import type { Direction, Value } from '../nodes/values.ts';
import type { LayerSource } from '../particles/write.ts';
import type { Blend, depthStencils, samplers } from '../render/render-states.ts';
import type { ActionRecord, SceneData } from './file.ts';
import type { Kind } from './kinds.ts';
import type { SkinnedMesh } from './resources.ts';

// --- where a node stands ------------------------------------------------------------------------------------------

export type Anchor = 'top left' | 'top' | 'top right' | 'left' | 'middle' | 'right' | 'bottom left' | 'bottom' | 'bottom right';

/**
 * Units, a share of the parent's box, or `'own'` for as long as what the node shows or holds, which `'up to 40'` limits to
 * so many units. In the direction of a `flow`, a share of what the others leave over.
 */
export type Length = number | `${number}%` | 'own' | `up to ${number}`;
export type Size = readonly [width: Length, height: Length];
/** As large as the parent. */
export const full: Size = ['100%', '100%'];
/** The same for a node that shows all in it larger or smaller: `upright: fullAt(1.3)`. */
export function fullAt(scale: number): { readonly scale: number; readonly size: Size } {
  const share = `${100 / scale}%` as const;
  return { scale, size: [share, share] };
}

export interface Place {
  /** The node lays this point of its box on the same point of its parent's box: `'top right'` sits in that corner. `'middle'` unless said. */
  readonly at?: Anchor;
  /** From there to the right, and down. */
  readonly x?: number;
  readonly y?: number;
  /** Unless said: pictures and texts as they are, rows, columns, buttons and toggles as large as what they hold, all others `full`. */
  readonly size?: Size;
  /** Makes the parent's box smaller before anything else: on all sides, or left, top, right, bottom. */
  readonly margin?: number | readonly [left: number, top: number, right: number, bottom: number];
  /**
   * Keeps out of the notch and the home bar. For nodes that stand right in the screen; backgrounds run on beneath. `'bars'` is
   * for what holds the bars at the upper and lower edge, and `'sides'` for what stands in them. `'beneath'` is for the ground of
   * what keeps out as `'bars'`: it reaches the lower edge of the screen.
   */
  readonly safe?: boolean | 'bars' | 'sides' | 'left' | 'beneath';
  /** Scaled down, children and all, until it takes no more than this share of the parent's box; `'cover'` scales it until it fills the box. */
  readonly fit?: number | 'cover';
  /** How the children follow each other. Each has a cell of its own, in which its `at` holds. Without it they lie on top of each other. */
  readonly flow?: 'right' | 'down' | undefined;
  readonly gap?: number;
  /** A grid: so many side by side, then the next line in the direction of the flow. */
  readonly columns?: number;
  readonly scale?: number;
  /** Never smaller than this, whatever `size` comes to. */
  readonly minSize?: readonly [width: number, height: number];
  /** Never smaller than what it shows or holds. */
  readonly minimumFromPref?: boolean;
  /** In a row or column, a text without letters takes no room and no gap. */
  readonly collapseEmptyText?: boolean;
}
/** On some screens a node can stand elsewhere, or not be there at all. */
export type OtherPlace = Place & { readonly gone?: boolean };

/** Changes the colours of a node and its children. */
export interface Colours {
  /** 1 leaves them as they are, 0 is black or grey. */
  readonly brightness?: number;
  readonly contrast?: number;
  readonly saturation?: number;
  /** Degrees round the rainbow. */
  readonly hue?: number;
}

export interface Look extends Place, Colours {
  readonly id?: string;
  /** What is different on an upright screen. */
  readonly upright?: OtherPlace;
  /** What is different on a screen that lies but is hardly wider than high, such as 4:3. */
  readonly narrow?: OtherPlace;
  /** Only there where `upright` or `narrow` say `gone: false`. */
  readonly gone?: boolean;
  /** The point round which it turns and grows; `'middle'` unless said. */
  readonly pivot?: Anchor;
  /** Until a state or the code sets it `visible`. */
  readonly hidden?: boolean;
  readonly angle?: number;
  readonly skewX?: number;
  readonly skewY?: number;
  readonly alpha?: number;
  /** Multiplied with all colours of the node and its children: `'#ffd040'`. */
  readonly tint?: string;
  /** `'add'` for light: glow, rays, glints. `'screen'` is a softer light, `'multiply'` a shadow or coloured glass. */
  readonly blend?: Blend;
  /** `'nearest'` keeps pixels square; with `'wrap'` a mesh may reach over the edges of a whole texture. */
  readonly sampler?: keyof typeof samplers;
  /** One node marks the stencil (`'stencilNeverReplace'`), later ones are drawn inside the marks or outside. Dearer than a `mask`. */
  readonly depthStencil?: keyof typeof depthStencils;
  /** With `'Back'` it isn't drawn while it is mirrored: the two faces of a card that turns. */
  readonly cull?: 'None' | 'Front' | 'Back';
  /** With `'Add'` the `tint` is added to the pictures. */
  readonly textureFunction?: 'Modulate' | 'Add';
  /** Added to all colours. */
  readonly colorOffset?: string;
  /** Seen only where the nearest picture with this id shows something. Several shapes, or a text, make one mask as a `target`. */
  readonly mask?: string;
  /** How fast time goes for the node and its children. */
  readonly timeScale?: number;
  /** Among its siblings; without it the later ones are in front. */
  readonly order?: number;
  /**
   * By the event that enters them; views send the same names. A new state takes over from the last one, wherever that
   * has got. With several groups, the node is in one state of each: `[{ show, hide }, { empty, full }]`.
   */
  readonly states?: States | readonly States[];
  /** The state in which the scene opens. */
  readonly state?: string;
  /** A tap on this node enters this state, its own or that of the nearest node around it. */
  readonly enters?: string;
  /** Touches count only where this picture, stretched to the node's box, is white or red: for islands on a map, slices of a wheel. */
  readonly shape?: string;
  /** Takes touches there instead of in its box: whole units, from the box's corner. */
  readonly touchArea?: readonly [x: number, y: number, width: number, height: number];
  /** With false it hears of touches, and what lies behind it does too. */
  readonly acceptTouch?: boolean;
  /** With false it is switched off until code sets it `enabled`. */
  readonly touchable?: boolean;
  /** Animations that code plays by name, beside the states: `host.animate(node.actions?.get('flip'))`. */
  readonly actions?: States;
  /** What has no word here, by the names that its class registers: `{ Spacing: 4, StretchMode: 'fit', ColorLayer0: '#402' }`. */
  readonly properties?: Readonly<Record<string, Value>>;
}

export type States = Readonly<Record<string, Step>>;

// --- nodes --------------------------------------------------------------------------------------------------------

export type SourceNode = Look &
  (
    | { readonly kind: 'container' | 'holder' | 'clip' | 'button' | 'area'; readonly children: readonly SourceNode[] }
    | ({ readonly kind: 'list'; readonly children: readonly SourceNode[] } & ListLook)
    | { readonly kind: 'toggle'; readonly on: boolean; readonly children: readonly SourceNode[] }
    | { readonly kind: 'slider'; readonly value: number; readonly children: readonly SourceNode[] }
    | ({ readonly kind: 'sprite' | 'tiles'; readonly picture: string } & SpriteLook)
    | { readonly kind: 'fill' }
    | ({ readonly kind: 'byKind'; readonly type: Kind; readonly children: readonly SourceNode[] } & KindLook)
    | ({ readonly kind: 'table' } & TableLook)
    | { readonly kind: 'frames'; readonly pictures: readonly string[] }
    | {
        readonly kind: 'mesh';
        readonly picture: string;
        readonly pointsAcross: number;
        readonly pointsDown: number;
        readonly points: readonly number[];
      }
    | ({ readonly kind: 'target'; readonly children: readonly SourceNode[] } & TargetLook)
    | { readonly kind: 'copy'; readonly source: string }
    | { readonly kind: 'scrollBar'; readonly source: string; readonly picture: string; readonly track?: string }
    | ({ readonly kind: 'video' | 'speaker'; readonly media: string } & MediaLook)
    | { readonly kind: 'progress'; readonly picture: string; readonly value: number; readonly toward: Direction }
    | ({ readonly kind: 'text'; readonly text: string; readonly style: string } & TextLook)
    | ({ readonly kind: 'field'; readonly style: string } & FieldLook)
  );

/** Lists are flattened and gaps left out, so `isNew && badge('new')` and functions with several nodes work. */
export type Child = SourceNode | readonly Child[] | false | '' | undefined;
export const flat = (children: readonly Child[]): SourceNode[] =>
  children.flatMap((child) => (!child ? [] : 'kind' in child ? [child] : flat(child)));

export interface SceneSource {
  readonly path: string;
  readonly root: SourceNode;
}
/** `path` is the one that the view names. */
export const scene = (path: string, root: SourceNode): SceneSource => ({ path, root });

/** Holds others together: they move, fade and hide as one. */
export const container = (look: Look, ...children: Child[]): SourceNode => ({ kind: 'container', ...look, children: flat(children) });
export const row = (look: Look, ...children: Child[]): SourceNode => container({ flow: 'right', ...look }, ...children);
export const column = (look: Look, ...children: Child[]): SourceNode => container({ flow: 'down', ...look }, ...children);

export interface SpriteLook {
  /** Keeps the picture's shape within `size`: `'fit'` shows all of it, `'pan'` fills the box and is cut off. */
  readonly stretch?: 'fit' | 'pan';
  readonly align?: Anchor;
}

/** A picture of the atlas. One with a nine-patch stretches its middle to the given size, any other is scaled. */
export const sprite = (picture: string, look: Look & SpriteLook = {}): SourceNode => ({ kind: 'sprite', picture, ...look });

/** A box in one colour. */
export const fill = (tint: string, look: Look = {}): SourceNode => ({ kind: 'fill', tint, ...look });

/** A picture again and again, until the box is full. States move it by `offsetX` and `offsetY`. */
export const tiles = (picture: string, look: Look = {}): SourceNode => ({ kind: 'tiles', picture, ...look });

/** One of these pictures. States run through them: `to({ frame: [0, 8] }, 400, 'linear')`. */
export const frames = (pictures: readonly string[], look: Look = {}): SourceNode => ({
  kind: 'frames',
  pictures,
  ...look,
});

/** Where a point of a picture lies in the node's box, and perhaps which other point of the picture is shown there. All are shares. */
export type Form = (x: number, y: number) => readonly [x: number, y: number, u?: number, v?: number];

/** A picture that is bent, in so many cells across and down. States go from form to form by `frame`; after the last comes the first. */
export const mesh = (picture: string, [across, down]: readonly [number, number], forms: readonly Form[], look: Look = {}): SourceNode => {
  const shares = (cells: number) => Array.from({ length: cells + 1 }, (_, i) => i / cells);
  const point = (form: Form, share: number, row: number) => {
    const [x, y, u = share, v = row] = form(share, row);
    return [x, y, u, v];
  };
  const points = forms.flatMap((form) => shares(down).flatMap((y) => shares(across).flatMap((x) => point(form, x, y))));
  return { kind: 'mesh', picture, pointsAcross: across + 1, pointsDown: down + 1, points, ...look };
};

export interface KindLook {
  /** Of a `lightMap`: the ids of the node that carries its spot, and of the picture or `target` that casts shadows. */
  readonly light?: string;
  readonly occlusion?: string;
  /** The ids of the node that a constraint reaches for, a camera looks at or particles are drawn to, and of the further bones. */
  readonly target?: string;
  readonly bones?: readonly string[];
  readonly layers?: readonly LayerSource[];
  /** Files that the scene carries for it, by name, and the pictures that those name. */
  readonly files?: Readonly<Record<string, Uint8Array>>;
  readonly pictures?: readonly string[];
  /** Written as they are. */
  readonly records?: Partial<SceneData>;
  /** Of a `skinnedMesh`. Its bones are the nodes in it: each one, then those in that. */
  readonly skin?: Omit<SkinnedMesh, 'picture'> & { readonly picture: string };
  /** Of a `text` or `field`: a font of pictures. Several frames with one `id` are its layers, from below. */
  readonly font?: { readonly picture: string; readonly lineHeight: number; readonly frames: SceneData['glyphFrame'] };
}

/** Any kind of `kinds.ts`, set by its `properties`: for those that are too rare to have a function here. */
export const byKind = (type: Kind, look: Look & KindLook, ...children: Child[]): SourceNode => ({
  kind: 'byKind',
  type,
  ...look,
  children: flat(children),
});

/** Many small pictures that are thrown from a point. `layers[0]` emits by itself; the others where its particles are born or die. */
export const particles = (look: Look & Pick<KindLook, 'target'>, ...layers: LayerSource[]): SourceNode =>
  byKind('particles', { size: [0, 0], ...look, layers });

/** Its children out of focus, by so many units. What stands over its box is cut off first. */
export const blur = (units: number, look: Look, ...children: Child[]): SourceNode =>
  byKind('blur', { ...look, properties: { BlurWidth: units, BlurHeight: units, ...look.properties } }, children);

/** Its children, with light of this colour around them. */
export const glow = (color: string, units: number, look: Look, ...children: Child[]): SourceNode =>
  byKind(
    'glow',
    { ...look, properties: { GlowColor: color, GlowWidth: units, GlowHeight: units, AlphaMultiplier: 2, ...look.properties } },
    children,
  );

export interface TargetLook {
  /** `'once'` keeps the first picture until code calls `invalidate`. */
  readonly mode?: 'always' | 'once';
  /** Draws over what it has drawn before. */
  readonly keeps?: boolean;
  readonly clearColor?: string;
}

/** Makes one picture of its children, which can fade as one, be a `mask`, or be shown again by `copy`. With an alpha of 0 it is only that. */
export const target = (id: string, look: Look & TargetLook, ...children: Child[]): SourceNode => ({
  kind: 'target',
  id,
  ...look,
  children: flat(children),
});

/** The picture of the nearest `target` with this id. */
export const copy = (source: string, look: Look = {}): SourceNode => ({ kind: 'copy', source, ...look });

export interface MediaLook {
  /** From the start; otherwise when a state says `to({ playing: true })`. */
  readonly playing?: boolean;
  readonly loop?: boolean;
  readonly volume?: number;
}

/** A video of a package, or without a name one whose `source` the code sets. */
export const video = (media: string, look: Look & MediaLook = {}): SourceNode => ({ kind: 'video', media, ...look });

/** A sound that states start and stop, and that ends with its scene. For one that just plays, a state has the step `sound`. */
export const speaker = (
  id: string,
  media: string,
  look: MediaLook & { readonly category?: 'music' | 'effect' | 'voice' } = {},
): SourceNode => ({
  kind: 'speaker',
  id,
  media,
  size: [0, 0],
  ...look,
});

export interface TextLook {
  /** Instead of the style's own. */
  readonly fontSize?: number;
  /** Within `size`. */
  readonly align?: Anchor;
  /** Breaks lines at the width of `size`. */
  readonly wrap?: boolean;
  /** Text that doesn't fit into `size` is drawn smaller, unless this is false. */
  readonly shrink?: boolean;
}
/** `text` is the key of a text in the player's language, or the text itself. `style` is one of the named text styles. */
export const text = (text: string, style: string, look: Look & TextLook = {}): SourceNode => ({ kind: 'text', text, style, ...look });

/** Everything inside takes the finger. Gives under it, shows the `-pressed` and `-disabled` pictures of its sprites, and clicks by itself. */
export const button = (id: string, look: Look, ...children: Child[]): SourceNode => ({
  kind: 'button',
  id,
  ...look,
  children: flat(children),
});

/** Shows `on` or `off`, changed by a tap. */
export const toggle = (id: string, look: Look & { readonly on?: boolean }, off: SourceNode, on: SourceNode): SourceNode => ({
  kind: 'toggle',
  id,
  on: false,
  ...look,
  children: [off, on],
});

/** The knob runs from the left edge to the right one. `value` is between 0 and 1. */
export const slider = (id: string, look: Look & { readonly value?: number }, knob: SourceNode, ...behind: Child[]): SourceNode => ({
  kind: 'slider',
  id,
  value: 0,
  ...look,
  children: [...flat(behind), knob],
});

export interface FieldLook {
  /** Shown while nothing is typed; a text key or the text itself. */
  readonly hint?: string;
  readonly maxLength?: number;
  readonly type?: 'text' | 'password' | 'email' | 'number';
  /** Several lines. */
  readonly wrap?: boolean;
  /** Left unless said. */
  readonly align?: 'left' | 'middle' | 'right';
  readonly hintColor?: string;
}
/** A text that the player types. */
export const field = (id: string, style: string, look: Look & FieldLook): SourceNode => ({ kind: 'field', id, style, ...look });

/** A picture of which only the part up to `value` (0 to 1) is seen. */
export const progress = (
  id: string,
  picture: string,
  look: Look & { readonly value?: number; readonly toward?: Direction } = {},
): SourceNode => ({ kind: 'progress', id, picture, value: 0, toward: 'right', ...look });

/** A place that code fills: another view, an avatar from the web. Until then it shows its children. */
export const holder = (id: string, look: Look = {}, ...children: Child[]): SourceNode => ({
  kind: 'holder',
  id,
  ...look,
  children: flat(children),
});

export interface ListLook {
  /** Stops with an item at the edge, or in the middle. */
  readonly snap?: 'edge' | 'middle';
  /** Room before the first and after the last item. */
  readonly padding?: number;
  /** Units of every item in the direction of the flow, so that none has to be measured. */
  readonly rowLength?: number;
  /** Beside each other, items that don't fill the list stand in its middle. Below each other they begin at the top. */
  readonly centersFew?: boolean;
  /** Items that don't fill the list get cells up to so many times as long. */
  readonly growsFew?: number;
  /** Units in which its `mask` fades at the lower edge, for as long as a row is cut there. */
  readonly softEnd?: number;
}
/** Scrolls its children, or the rows that code adds, in the direction of its `flow` (`'down'` unless said). Only what is seen costs anything. */
export const list = (id: string, look: Look & ListLook, ...children: Child[]): SourceNode => ({
  kind: 'list',
  id,
  flow: 'down',
  ...look,
  children: flat(children),
});

/** A window on children that are larger than it, such as a map: a finger pushes them in every direction. */
export const area = (id: string, look: Look, ...children: Child[]): SourceNode => ({ kind: 'area', id, ...look, children: flat(children) });

export interface TableLook {
  /** Units; `'own'` for as large as the cells are. */
  readonly columnWidth: number | 'own';
  readonly rowHeight: number | 'own';
}
/** Cells in rows and columns, which come from the `dataModel` that code gives it. It scrolls in every direction. */
export const table = (id: string, look: Look & TableLook): SourceNode => ({ kind: 'table', id, ...look });

/** Shows along its longer side which part is seen of the nearest `list`, `area` or `table` with the id `source`. */
export const scrollBar = (source: string, picture: string, look: Look & { readonly track?: string }): SourceNode => ({
  kind: 'scrollBar',
  source,
  picture,
  ...look,
});

/** Cuts off what stands over its edges. */
export const clip = (look: Look, ...children: Child[]): SourceNode => ({ kind: 'clip', ...look, children: flat(children) });

/** One of several looks: each name is a state that shows its node and hides the others. Opens with the first. */
export const looks = (look: Look, nodes: Readonly<Record<string, SourceNode>>): SourceNode => {
  const names = Object.keys(nodes);
  const show = (name: string) => names.map((other) => visible(`look ${other}`, other === name));
  return container(
    { state: names[0]!, ...look, states: [Object.fromEntries(names.map((name) => [name, show(name)])), look.states ?? []].flat() },
    ...names.map((name) => container({ id: `look ${name}` }, nodes[name])),
  );
};

// --- what happens in a state --------------------------------------------------------------------------------------

/** `out` for what arrives, `in` for what leaves, `spring` overshoots by a tenth. */
export type Ease = 'linear' | 'out' | 'in' | 'spring';
type Change<T> = T | readonly [from: T, to: T];
/** `x`, `y` and the scales count from where the layout has put the node: 0 and 1 are its place and size on every screen. */
export interface Changes {
  readonly x?: Change<number>;
  readonly y?: Change<number>;
  readonly scale?: Change<number>;
  readonly scaleX?: Change<number>;
  readonly scaleY?: Change<number>;
  readonly angle?: Change<number>;
  readonly skewX?: Change<number>;
  readonly skewY?: Change<number>;
  readonly alpha?: Change<number>;
  readonly brightness?: Change<number>;
  readonly contrast?: Change<number>;
  readonly saturation?: Change<number>;
  readonly hue?: Change<number>;
  readonly timeScale?: Change<number>;
  readonly tint?: Change<string>;
  readonly colorOffset?: string;
  /** Of a progress or slider. */
  readonly value?: Change<number>;
  /** Of frames or a mesh. */
  readonly frame?: Change<number>;
  /** Of tiles. */
  readonly offsetX?: Change<number>;
  readonly offsetY?: Change<number>;
  /** Of a video or speaker. */
  readonly playing?: boolean;
  readonly volume?: Change<number>;
  /** Of a sprite. */
  readonly picture?: string;
  /** Of a text. */
  readonly fontSize?: Change<number>;
  /** Appears at the start of the given time, goes at its end. */
  readonly visible?: boolean;
  readonly properties?: Readonly<Record<string, Change<Value>>>;
}

/** A list plays in order. */
export type Step =
  | readonly Step[]
  | { readonly do: 'to'; readonly changes: Changes; readonly ms: number; readonly ease: Ease }
  | { readonly do: 'wait'; readonly ms: number }
  | { readonly do: 'par'; readonly steps: readonly Step[] }
  | { readonly do: 'on'; readonly id: string; readonly steps: Step }
  | { readonly do: 'repeat'; readonly times: number; readonly steps: Step }
  | { readonly do: 'eased'; readonly ease: Ease; readonly steps: readonly Step[] }
  | { readonly do: 'play'; readonly state: string }
  | { readonly do: 'sound'; readonly name: string; readonly volume: number }
  | { readonly do: 'call'; readonly method: string }
  | { readonly do: 'skeleton'; readonly action: Extract<ActionRecord, { track: number }> }
  | { readonly do: 'raise'; readonly event: string };

/** Brings the node there: at once, or in the given time. A pair says where it starts, and the node stands there from the state's first moment on. */
export const to = (changes: Changes, ms = 0, ease: Ease = 'out'): Step => ({ do: 'to', changes, ms, ease });
export const wait = (ms: number): Step => ({ do: 'wait', ms });
/** All at once; over when the last one is. */
export const par = (...steps: Step[]): Step => ({ do: 'par', steps });
/** One begins `ms` after the other, without waiting for its end. */
export const apart = (ms: number, ...steps: Step[]): Step => par(...steps.map((step, i) => [wait(i * ms), step]));
/** The steps are those of the node with this id, further down in the scene. */
export const on = (id: string, ...steps: Step[]): Step => ({ do: 'on', id, steps });
/** Shows the node with this id at once, or hides it. */
export const visible = (id: string, isVisible = true): Step => on(id, to({ visible: isVisible }));
/** Shows one of these nodes, or none, and hides the others. */
export const visibleOnly = (ids: readonly string[], shown?: string): Step[] => ids.map((id) => visible(id, id === shown));
export const repeat = (times: number, ...steps: Step[]): Step => ({ do: 'repeat', times, steps });
/** Until the next state. Whoever waits for the state doesn't wait for this. */
export const forever = (...steps: Step[]): Step => repeat(Infinity, ...steps);
/** A whole list that starts slowly or ends slowly; its steps are best `'linear'`. */
export const eased = (ease: Ease, ...steps: Step[]): Step => ({ do: 'eased', ease, steps });
/** Enters another state, and waits for its animation. Used within `on`. */
export const play = (state: string): Step => ({ do: 'play', state });
export const sound = (name: string, volume = 1): Step => ({ do: 'sound', name, volume });
/** Tells the view, which listens to the event by name. */
export const raise = (event: string): Step => ({ do: 'raise', event });
/** Starts particles anew. */
export const reset: Step = { do: 'call', method: 'Reset' };
