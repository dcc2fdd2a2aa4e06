import {
  button,
  type Child,
  column,
  container,
  forever,
  full,
  type Look,
  looks,
  on,
  repeat,
  sound,
  type SourceNode,
  sprite,
  type Step,
  text,
  to,
  visible,
  wait,
} from '../../../engine/scenes/source.ts';
import { halo } from '../../../framework/look/parts.ts';
import { range } from '../../../runtime/numbers.ts';
import { finale, type FinaleLook, opening, safeRoom, soundState, world } from '../../look/parts.ts';

export type Place = readonly [x: number, y: number];

/** So many things in each line, the lines in the middle below each other. */
export const lines = (counts: readonly number[], across: number, down: number): Place[] =>
  counts.flatMap((count, line) =>
    Array.from({ length: count }, (_, i): Place => [(i - (count - 1) / 2) * across, (line - (counts.length - 1) / 2) * down]),
  );
/** Things on an oval, the first at the top. */
export const around = (count: number, rx: number, ry: number): Place[] =>
  Array.from({ length: count }, (_, i) => {
    const angle = (i / count) * 2 * Math.PI;
    return [rx * Math.sin(angle), -ry * Math.cos(angle)];
  });

/** The picture `shelf` beneath each line of things, as long as the line, and upended as the two posts that hold them all. */
export function shelves(
  assets: string,
  { places, upright, size, uprightScale = 1, board = {} }: Pick<BoardLook, 'places' | 'upright' | 'size' | 'uprightScale' | 'board'>,
): SourceNode {
  const beneath = (things: readonly Place[], width: number) =>
    [...new Set(things.map(([, y]) => y))].map((line) => {
      const across = things.flatMap(([x, y]) => (y === line ? x : []));
      return { x: 0, y: line + width / 2 - 4, size: [Math.max(...across) - Math.min(...across) + width * 1.25, 34] as const };
    });
  const [lying, tall] = [beneath(places, size), beneath(upright, size * uprightScale)];
  /** From the highest shelf down to the floor, which lies below the screen: ends in sight would hang in the air. */
  const postOf = (boards: ReturnType<typeof beneath>, side: number): Look => {
    const [top, ground] = [boards[0]!.y, boards.at(-1)!.y + 560];
    return { x: side * (Math.min(...boards.map((one) => one.size[0])) / 2 - 18), y: (top + ground) / 2, size: [ground - top, 28] };
  };
  const posts = [-1, 1].map((side) => sprite(`${assets}/shelf`, { angle: 90, ...postOf(lying, side), upright: postOf(tall, side) }));
  const shelf = (i: number) =>
    sprite(`${assets}/shelf`, { ...(lying[i] ?? { gone: true }), upright: tall[i] ? { gone: false, ...tall[i] } : { gone: true } });
  return container(board, posts, range(Math.max(lying.length, tall.length)).map(shelf));
}

export interface BoardLook {
  readonly assets: string;
  /** The best first, as `matchBoard` names them; each has a picture `feature-<name>`. */
  readonly features: readonly string[];
  readonly places: readonly Place[];
  readonly upright: readonly Place[];
  /** Of an item, and how much larger it is upright. */
  readonly size: number;
  readonly uprightScale?: number;
  /** Units across the middle of an item where it takes touches: less than its size where others stand close to it. */
  readonly touchSize?: number;
  /** What an item turns out to be, as a share of its size. */
  readonly faceScale?: number;
  /** Beneath each closed item. */
  readonly seat?: string;
  /** The light that each closed item gives. */
  readonly shine?: string;
  /** What a closed item does now and then, so that the player wants to open it: it nods, if left out. */
  readonly fidget?: readonly Step[];
  readonly board?: Look;
  readonly panels?: Look;
  readonly heading?: Look;
  readonly title: string;
  /** So many short calls, of which each pick brings one by chance. */
  readonly voices?: number;
  /** Left out where a scene of its own tells the end. */
  readonly end?: Omit<FinaleLook, 'hero'>;
  /** False: what is found there is not paid in coins, so its panel has lights only. */
  readonly paysCoins?: boolean;
}

const nod: readonly Step[] = [to({ angle: -5 }, 90), to({ angle: 5 }, 90), to({ angle: 0 }, 90)];

function thing(i: number, look: BoardLook): SourceNode {
  const { assets, features, places, upright, size, uprightScale = 1, touchSize = size, faceScale = 0.94, seat, fidget = nod } = look;
  const picture = (share: number) => [size * share, size * share] as const;
  const [[x, y], [uprightX, uprightY]] = [places[i]!, upright[i]!];
  const opens = (feature: string) => [
    to({ scaleX: 0 }, 110, 'in'),
    visible(`closed_${i}`, false),
    visible(`face_${i}`),
    visible(`look ${feature}`),
    to({ scaleX: 1 }, 300, 'spring'),
  ];
  const states = features.flatMap((name, feature) => [
    [`open_${feature}`, [on('light', to({ alpha: [0.9, 0] }, 420)), opens(name)]],
    [`left_${feature}`, [opens(name), to({ brightness: 0.48, scale: 0.88 }, 200)]],
  ]);
  return button(
    `item_${i}`,
    {
      x,
      y,
      size: [touchSize, touchSize],
      upright: { x: uprightX, y: uprightY, scale: uprightScale },
      touchable: false,
      states: {
        ...Object.fromEntries(states),
        tease: [repeat(4, to({ angle: -9, scale: 1.08 }, 70), to({ angle: 9 }, 90)), to({ angle: 0, scale: 1.16 }, 160)],
        win: [on('light', to({ alpha: 0.9 }, 120)), repeat(3, to({ scale: 1.18 }, 150), to({ scale: 1 }, 200))],
      },
    },
    look.shine && halo(size * 1.1, look.shine, { y: -size * 0.3, alpha: 0.4, blend: 'add' }),
    seat && sprite(`${assets}/${seat}`, { size: picture(1) }),
    halo(size * 1.5, '#ffe46a', { id: 'light', alpha: 0 }),
    sprite(`${assets}/closed`, {
      id: `closed_${i}`,
      size: picture(0.92),
      states: { nod: [wait((i * 370) % 2900), forever(...fidget, wait(3100))] },
      state: 'nod',
    }),
    container(
      { id: `face_${i}`, hidden: true },
      features.map((name) => sprite(`${assets}/feature-${name}`, { id: `look ${name}`, size: picture(faceScale), hidden: true })),
    ),
  );
}

/** Upright, those without coins are narrow enough for five in a line. */
const panel = (name: string, { assets, paysCoins = true }: BoardLook): SourceNode =>
  container(
    {
      id: `${name}_win`,
      size: [paysCoins ? 230 : 196, 84],
      ...(!paysCoins && { upright: { size: [130, 136] } }),
      states: { win: [sound('level-up'), repeat(3, to({ scale: 1.14, brightness: 1.3 }, 150), to({ scale: 1, brightness: 1 }, 200))] },
    },
    sprite('ui/panel-purple', { size: full }),
    sprite(`${assets}/feature-${name}`, {
      at: 'left',
      x: paysCoins ? 2 : 14,
      size: paysCoins ? [74, 74] : [62, 62],
      ...(!paysCoins && { upright: { at: 'top', x: 0, y: 4, size: [88, 88] } }),
    }),
    paysCoins && text('', 'amount', { id: `${name}_txt`, at: 'top right', x: -14, y: 8, size: [140, 40], fontSize: 35 }),
    [0, 1, 2].map((light) =>
      looks(
        {
          id: `${name}_light_${light}`,
          at: paysCoins ? 'bottom right' : 'right',
          x: -98 + light * 34,
          y: paysCoins ? -10 : 0,
          size: [26, 26],
          ...(!paysCoins && { upright: { at: 'bottom', x: (light - 1) * 34, y: -12, size: [26, 26] } }),
        },
        {
          off: sprite('fx/bulb', { size: full, brightness: 0.5 }),
          on: container({}, halo(60, '#ffe46a'), sprite('fx/bulb-lit', { size: full })),
        },
      ),
    ),
  );

/** The whole scene of a board on which three alike win. */
export const boardScene = (look: BoardLook, ...decor: Child[]): SourceNode => {
  const { assets, features, places, title, end, voices = 0 } = look;
  return container(
    { id: 'game', states: opening('heading', 'panels', 'board') },
    world(assets),
    soundState('sound_matched3', 'big-win', 0.6),
    soundState('selelect_mask_sound', 'button'),
    voices > 0 &&
      container({
        id: 'sound_random',
        size: [0, 0],
        states: Object.fromEntries(Array.from({ length: voices }, (_, i) => [`play_${i}`, sound(`${assets}/voice-${i}`)])),
      }),
    features.map((name) => soundState(`reveal_sound_${name}`, `${assets}/reveal-${name}`)),
    container(
      safeRoom,
      decor,
      container(
        { id: 'board', ...look.board },
        places.map((_, i) => thing(i, look)),
      ),
      column(
        { id: 'panels', gap: 14, size: ['own', 'own'], at: 'right', narrow: { x: -24 }, ...look.panels },
        features.map((name) => panel(name, look)),
      ),
      container(
        { id: 'heading', at: 'top', y: 8, size: [560, 92], upright: { y: 46, scale: 1.15 }, ...look.heading },
        container(
          {
            id: 'info_txtshimmer',
            states: { shine: forever(to({ brightness: 1.35, scale: 1.03 }, 500), to({ brightness: 1, scale: 1 }, 700), wait(1600)) },
          },
          text(title, 'shout', { size: full, fontSize: 68 }),
        ),
      ),
    ),
    end && finale({ hero: `${assets}/hero`, ...end }),
  );
};
