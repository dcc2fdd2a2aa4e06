/** What machines and the parts of the kit draw with. */

import {
  button,
  type Child,
  column,
  container,
  flat,
  full,
  type Look as NodeLook,
  looks,
  row,
  type SourceNode,
  sprite,
  type States,
  text,
  type TextLook,
  to,
} from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { keyOf } from '../answer.ts';
import { fieldsOf, type Machine } from '../machine.ts';
import { anticipatorLayers } from '../presentation.ts';
import { symbolsOf } from '../symbols.ts';
import { gap } from '../view/field-geometry.ts';
import { partsTag } from '../view/further-cells.ts';
import type { Light } from './world.ts';

/** Where things stand round the reels. */
export interface Around {
  /** Above the frame. */
  readonly top?: Child;
  /**
   * Beside it: meters and pots on the left, what can be bought on the right. From the second one on, the left ones stand there, too.
   * The player's panel needs half the height on the left, so nothing there is higher than 280.
   */
  readonly left?: Child;
  readonly right?: Child;
  /** Among the symbols of the first field: it dims with them, and wins shine in front of it. */
  readonly symbols?: Child;
  /** The same for each field. */
  readonly onField?: (field: number) => Child;
  /** By the id of a container that anybody has drawn, in front of its children. With an `order`, also of those that come later. */
  readonly inside?: Readonly<Record<string, Child>>;
  /** On the reels, in front of everything. */
  readonly reels?: Child;
  /** In which the world lies during a series, where the usual festive one would be wrong: `{ freeSpins_1: [land, light] }`. */
  readonly lights?: Readonly<Record<string, Light>>;
  /** Things stand on the upper edge of the frame: on an upright screen the name makes room for them. */
  readonly isOnTopEdge?: boolean;
  /** Lamps run round the frame. */
  readonly hasBulbs?: boolean;
}

export interface Drawn {
  readonly around?: Around;
  /** Popups and other scenes, by the path under which the machine opens them. */
  readonly scenes?: Readonly<Record<string, SourceNode>>;
}

/** What a machine draws itself, beside what the kit draws for it: `look.ts` in its folder. */
export type Look = (theme: string, machine: Machine) => Drawn;

/** What follows "symbols/" in the name of an icon's picture. */
export const pictureOfIcon = (machine: Machine, icon: number): string => symbolsOf(machine)(icon);

/** A scene for a path that an option names; `false` names none. */
export const sceneAt = (path: string | false, root: SourceNode) => (path ? { [path]: root } : {});

/** Of an anticipator's scene: it is there only while a reel makes the player wait. */
export const whileWaiting: States = { show: to({ alpha: 1 }, 180), default: to({ alpha: 0 }, 180) };

/** Of a button that code switches off and on. */
export const greysOut = (tint = '#8a84a0'): States => ({ enabled: to({ tint: '#ffffff' }, 160), disabled: to({ tint }, 160) });
export const showsAndHides: States = { show: to({ visible: true }), hide: to({ visible: false }) };
export const popsUp: States = { show: to({ visible: true, scale: [0, 1] }, 320, 'spring'), hide: to({ visible: false }) };

/** The layers of `anticipatorLayers`, for `inside`. */
export const withAnticipatorLayers: NonNullable<Around['inside']> = {
  lights: container({ id: anticipatorLayers.holderId }),
  reels: container({ id: anticipatorLayers.behindId }),
};

/** One part for each reel of a field. */
export const columnsOf = (machine: Machine, part: (reel: number, place: NodeLook) => SourceNode, field = 0, apart = gap): SourceNode => {
  const { reels } = fieldsOf(machine)[field]!;
  return row(
    { gap: apart, size: full, properties: { Tags: partsTag('reels', field) } },
    Array.from({ length: reels }, (_, reel) => part(reel, { size: [`${100 / reels}%`, '100%'] })),
  );
};

/** One part for each cell of a reel, lying in a box of the cell's size. */
export const rowsOf = (machine: Machine, place: NodeLook, part: (line: number) => Child, field = 0): SourceNode => {
  const { rows } = fieldsOf(machine)[field]!;
  return column(
    { ...place, properties: { Tags: partsTag('rows', field) } },
    Array.from({ length: rows }, (_, line) => container({ size: ['100%', `${100 / rows}%`] }, part(line))),
  );
};

/** One part for each cell of a field. Put the cell's key into its id, and steps find it: `door_${cell}`. */
export const cellsOf = (machine: Machine, part: (cell: string) => Child, field = 0, apart = gap): SourceNode =>
  columnsOf(machine, (reel, place) => rowsOf(machine, place, (line) => part(keyOf({ field, reel, line })), field), field, apart);

/** In a cell: pictures of symbols in it are as large as those on the reels. */
export const likeSymbol = { size: [150, 138], fit: 1 } as const;

/** Where the screen is hardly wider than the reels, pictures stand alone, or with a number. */
export const small = { size: [104, 104] } as const;
export const onlyWithRoom = { narrow: { gone: true } } as const;

/** A button beside the reels that explains what its picture shows. */
export const question = (id: string, theme: string, picture: string, states: States = {}): SourceNode =>
  button(
    id,
    { size: [116, 116], narrow: small, states },
    sprite(`${theme}/panel`, { size: full }),
    halo(130, '#ffe46a', { alpha: 0.5 }),
    sprite(picture, { size: [86, 86] }),
    text('?', 'shout', { at: 'bottom right', x: -4, size: [40, 46], fontSize: 40 }),
  );

/** At the lower edge of such a button: what a tap does. */
export const goldTag = (words: string, look: NodeLook = {}): SourceNode =>
  container(
    { at: 'bottom', y: -8, size: [144, 32], narrow: { size: [88, 28] }, ...look },
    sprite('ui/button-gold-small', { size: full }),
    text(words, 'button-gold', { fontSize: 24, y: -1 }),
  );

/** On an upright screen there is as little room as on a narrow one. What stands beside the reels is made so by itself, scenes that fill it are not. What has a place of its own there is shown, even where narrow screens leave it out. */
export const compact = (node: SourceNode): SourceNode => ({
  ...node,
  ...(node.narrow && { upright: { ...node.narrow, ...(node.narrow.gone && node.upright && { gone: false }), ...node.upright } }),
  ...('children' in node && { children: node.children.map(compact) }),
});

const usualPlace = { gone: false, at: 'middle', x: 0, y: 0, scale: 1 } as const;
/** For what has room enough on an upright screen: nothing in it is made smaller or left out there, as it is on narrow ones. */
export const asOnWide = (node: SourceNode): SourceNode => {
  const place: Readonly<Record<string, unknown>> = { ...usualPlace, ...node };
  const asUsual = Object.fromEntries(
    Object.keys(node.narrow ?? {})
      .filter((key) => key in place)
      .map((key) => [key, place[key]]),
  );
  return {
    ...node,
    ...(node.narrow && { upright: { ...asUsual, ...node.upright } }),
    ...('children' in node && { children: node.children.map(asOnWide) }),
  };
};

/** A panel beside the reels, with a picture and some lines. One with a size of its own on upright screens has room for the lines there, too. */
export const widget = (id: string, theme: string, icon: string, look: NodeLook, ...lines: Child[]): SourceNode =>
  container(
    { id, size: [168, 112], narrow: small, ...look },
    sprite(`${theme}/panel`, { size: full }),
    halo(90, '#ffffff', {
      at: 'top left',
      x: -2,
      y: -1,
      alpha: 0.3,
      narrow: { at: 'middle', x: 0, y: -13 },
      ...(look.upright && { upright: { at: 'top left', x: -2, y: -5 } }),
    }),
    sprite(icon, {
      at: 'top left',
      x: 10,
      y: 12,
      size: [64, 64],
      narrow: { at: 'middle', x: 0, y: -13 },
      ...(look.upright && { upright: { at: 'top left', x: 10, y: 8 } }),
    }),
    look.upright ? flat(lines).map(asOnWide) : lines,
  );

/** In such a panel: what it counts, and how many. Where there is little room, only the number is left. */
export const widgetCaption = (words: string, look: NodeLook & TextLook = {}): SourceNode =>
  text(words, 'caption', { at: 'top right', x: -7, y: 13, size: [90, 25], fontSize: 22, ...onlyWithRoom, ...look });
export const widgetAmount = (look: NodeLook & TextLook = {}, first = ''): SourceNode =>
  text(first, 'amount', {
    id: 'value',
    at: 'right',
    x: -12,
    y: 8,
    size: [82, 38],
    fontSize: 30,
    narrow: { at: 'bottom', x: 0, y: 0 },
    ...look,
  });

/** A plate on the lower edge of the frame, where a series tells how it stands. */
export const plaque = (id: string, width: number, ground: string, ...children: Child[]): SourceNode =>
  container(
    {
      id,
      at: 'bottom',
      y: 46,
      size: [width, 48],
      hidden: true,
      upright: { y: 35, size: [width, 37] }, // between the wins of the lowest row and the win box
      states: {
        show: [to({ visible: true }), to({ scale: [2.2, 1], alpha: [0, 1] }, 420, 'spring')],
        more: [to({ visible: true, alpha: 1 }), to({ scale: 1.5 }, 200), to({ scale: 1 }, 420, 'spring')],
        hide: [to({ alpha: 0 }, 160, 'in'), to({ visible: false })],
      },
    },
    halo(width * 1.3, '#ffe46a', { size: [width * 1.4, 130], alpha: 0.6 }),
    sprite(ground, { size: full }),
    children,
  );

/** "Free spins", or in the state `spin` "free spin". */
export const spinsWord = (look: NodeLook): SourceNode =>
  looks(look, {
    spins: text('machine_free_spins', 'label', { size: full, fontSize: 27 }),
    spin: text('machine_free_spin', 'label', { size: full, fontSize: 27 }),
  });

/** What `spinCounter` of the kit counts on. */
export const spinsPlaque: SourceNode = plaque(
  'freeSpinsCounter',
  300,
  'ui/meter-red',
  text('', 'amount', { id: 'txt_freeSpinsCount', at: 'left', x: 20, size: [70, 40], fontSize: 34 }),
  spinsWord({ id: 'txt_spins', at: 'right', x: -18, size: [188, 36] }),
);

/** A ball of light, for a `flight`. */
export const spark = (tint: string, ...more: Child[]): SourceNode =>
  container(
    {},
    halo(170, tint, { alpha: 1, blend: 'add' }),
    halo(70, '#ffffff', { alpha: 1 }),
    sprite('fx/glint', { size: [110, 110] }),
    more,
  );
