/** What the scenes of bonus rounds share: boards of things that open, counters, and the room they stand in. */

import {
  button,
  type Child,
  container,
  forever,
  full,
  type Look,
  par,
  sound,
  type SourceNode,
  sprite,
  type States,
  type Step,
  text,
  type TextLook,
  to,
  visible,
  wait,
} from '../../engine/scenes/source.ts';
import { confetti } from '../../framework/look/particles.ts';
import { halo } from '../../framework/look/parts.ts';
import { shareBox } from '../../framework/look/share-box.ts';
import { finale, type FinaleLook, opening, tallSafeRoom, world } from '../look/parts.ts';

interface Stage extends Partial<FinaleLook> {
  /** Without one, the round has an end of its own. */
  readonly hero?: string;
  readonly assets: string;
  /** Nodes that spring up one after the other when the round begins. */
  readonly opens?: readonly string[];
  readonly more?: Child;
  /** Laid into the end, 720 × 640. */
  readonly inEnd?: Child;
  /** The end is a win page that the player can share. */
  readonly isShared?: boolean;
}
/** Paper rains while the machine has a promotion. */
export const promotion = container(
  { id: 'promotion', hidden: true, acceptTouch: false, states: { show: to({ visible: true }) } },
  confetti(),
);

/**
 * As wide as the parts that stand at its sides, and a little away from the screen's edges; on narrower screens all of it is smaller,
 * and higher, so that it still fills them.
 */
export const stageRoom: Look = {
  size: [1270, '100%'],
  margin: [18, 0, 18, 0],
  fit: 1,
  narrow: { size: [1270, 930] },
  upright: { ...tallSafeRoom.upright, size: full, margin: 0 },
};

/** The whole scene: its world, what stands in it, and the end. */
export const roundStage = ({ assets, opens = [], more, isShared = false, inEnd, hero, ...end }: Stage, ...children: Child[]): SourceNode =>
  container(
    { id: 'game', states: { ...opening(...opens), game: to({ alpha: 1 }) } },
    world(assets),
    promotion,
    container(stageRoom, children),
    hero !== undefined && finale({ hero, ...end }, inEnd, isShared && shareBox({ upright: { at: 'bottom', y: -197 } })),
    more,
  );

type Steps = readonly [x: number, y: number];
interface Grid {
  readonly count: number;
  readonly columns: number;
  readonly apart: Steps;
  readonly upright?: { readonly columns: number; readonly apart: Steps };
  readonly narrow?: { readonly columns: number; readonly apart: Steps };
  /** Every second line stands between those around it. */
  readonly shifted?: boolean;
}
/** Where the cells of a board stand, from its middle. */
export const cellsOf = ({
  count,
  columns,
  apart,
  upright = { columns, apart },
  narrow,
  shifted = false,
}: Grid): Pick<Look, 'x' | 'y' | 'upright' | 'narrow'>[] => {
  const place = (i: number, across: number, [dx, dy]: Steps) => {
    const [line, lines] = [Math.floor(i / across), Math.ceil(count / across)];
    const inLine = Math.min(across, count - line * across);
    return {
      x: ((i % across) - (inLine - 1) / 2 + (shifted ? (line % 2 ? 0.25 : -0.25) : 0)) * dx,
      y: (line - (lines - 1) / 2) * dy,
    };
  };
  return Array.from({ length: count }, (_, i) => ({
    ...place(i, columns, apart),
    upright: place(i, upright.columns, upright.apart),
    ...(narrow && { narrow: place(i, narrow.columns, narrow.apart) }),
  }));
};

interface Face {
  readonly picture: string;
  readonly sound?: string;
  /** The light behind it. */
  readonly tint?: string;
  /** A share of the thing. */
  readonly scale?: number;
}
interface Closed extends Omit<Look, 'size'> {
  readonly id: string;
  readonly size: readonly [number, number];
  readonly closed: Child;
  readonly faces: Readonly<Record<string, Face>>;
  /** How it opens; the new face is there in the middle of it. */
  readonly opens?: readonly [before: Step, after: Step];
  readonly fontSize?: number;
  /** From the lower edge. */
  readonly valueY?: number;
  readonly more?: States;
  /** Drawn beneath and above all faces. */
  readonly ground?: Child;
  readonly front?: Child;
  readonly idle?: Step;
}
const flip: NonNullable<Closed['opens']> = [to({ scaleX: 0 }, 110, 'in'), to({ scaleX: 1 }, 280, 'spring')];

/**
 * Something that the player can open. For each face it has three states: `win` opens it, `win_static` shows it open, and `dim_win`
 * shows what nobody has taken. Its amount is the text `value`.
 */
export function closedThing({
  id,
  size,
  closed,
  faces,
  opens: [before, after] = flip,
  fontSize = 34,
  valueY = 6,
  more = {},
  ground,
  front,
  idle,
  ...place
}: Closed): SourceNode {
  const names = Object.keys(faces);
  const show = (name: string) => [
    visible('closed', false),
    ...names.map((other) => visible(`face_${other}`, other === name)),
    visible('value'),
  ];
  const states = Object.fromEntries(
    names.flatMap((name): [string, Step][] => [
      [name, [sound(faces[name]!.sound ?? 'coin'), before, ...show(name), after]],
      [`${name}_static`, show(name)],
      [`dim_${name}`, [before, ...show(name), par(after, to({ brightness: 0.55, alpha: 0.9 }, 200))]],
    ]),
  );
  return button(
    id,
    { size, touchable: false, states: { ...states, ...more }, ...place },
    ground,
    container({ id: 'closed', ...(idle && { states: { idle }, state: 'idle' }) }, closed),
    names.map((name) =>
      container(
        { id: `face_${name}`, hidden: true },
        halo(size[0] * 1.35, faces[name]!.tint ?? '#ffe46a', { alpha: 0.7 }),
        sprite(faces[name]!.picture, { size: full, stretch: 'fit', scale: faces[name]!.scale ?? 1 }),
      ),
    ),
    front,
    text('', 'amount', { id: 'value', hidden: true, at: 'bottom', y: valueY, size: [size[0] * 1.05, fontSize * 1.3], fontSize }),
  );
}

/** A nod now and then, each thing at its own time. */
export const nods = (i: number, degrees = 5): Step => [
  wait((i * 730) % 2900),
  forever(to({ angle: -degrees }, 90), to({ angle: degrees }, 120), to({ angle: 0 }, 90), wait(3100)),
];

interface Counter extends Look {
  readonly caption: string;
  /** Of the text that tells the number. */
  readonly id: string;
  readonly ground?: 'purple' | 'blue' | 'teal' | 'pink' | 'gold';
  readonly icon?: string;
  readonly width?: number;
}
/** A number that the player keeps an eye on. Its node `<id>_box` shines in the state `more`. */
export function counter({ caption, id, ground = 'purple', icon, width = 230, ...place }: Counter): SourceNode {
  const [beside, room] = icon ? [20, width - 88] : [0, width - 36];
  return container(
    {
      id: `${id}_box`,
      size: [width, 88],
      states: { more: [to({ scale: 1.14, brightness: 1.25 }, 120), to({ scale: 1, brightness: 1 }, 260, 'spring')] },
      ...place,
    },
    sprite(`ui/panel-${ground}`, { size: full }),
    text(caption, 'caption', { at: 'top', x: beside, y: 8, size: [room, 28], fontSize: 23 }),
    text('0', 'amount', { id, x: beside, y: 13, size: [room, 48], fontSize: 42 }),
    icon && sprite(icon, { at: 'left', x: -18, size: [76, 76] }),
  );
}

/** The name of the round over its board. */
export const heading = (words: string, look: Look & TextLook = {}): SourceNode =>
  text(words, 'shout', { id: 'heading', at: 'top', y: 10, size: [820, 84], fontSize: 62, upright: { y: 96, size: [690, 110] }, ...look });
