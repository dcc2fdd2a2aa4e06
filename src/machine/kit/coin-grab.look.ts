import {
  container,
  forever,
  full,
  looks,
  on,
  par,
  repeat,
  sound,
  type SourceNode,
  sprite,
  type States,
  text,
  to,
  wait,
} from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { cellOf } from '../answer.ts';
import type { KitLook } from '../look/kit.ts';
import { cellsOf, likeSymbol, pictureOfIcon, plaque } from '../look/parts.ts';
import { hint, line, mainButton, pair, present, total } from '../look/popups.ts';
import { fieldsOf } from '../machine.ts';
import type { Settings } from './coin-grab.ts';
import { boardOf, coinAt } from './coins.ts';
import { emblem } from './jackpots.look.ts';
import { specialCoinScenes } from './special-coins.look.ts';

const there = to({ visible: true, alpha: 1, scale: 1, tint: '#ffffff' });
const flash = on('flash', to({ alpha: [1, 0] }, 340));

/** Where several boards share the screen, or one has many rows, coins are small, and their values reach to their rims. */
const [usualValue, largeValue] = [
  { size: [100, 54], fontSize: 44 },
  { size: [144, 76], fontSize: 66 },
] as const;

const coinPicture = (pictures: Readonly<Record<number, string>>): SourceNode => {
  const own = Object.entries(pictures).map(([icon, name]) => [`icon_${icon}`, sprite(`symbols/${name}`, { scale: 1.1 })] as const);
  return own.length > 0 ? looks({ id: 'picture' }, Object.fromEntries(own)) : sprite('symbols/coin', { scale: 1.1 });
};

/** A coin with its value or its jackpot, for `stamp`. `pictures`: by icon, where coins have several. */
export const coin = (
  id: string,
  states: States = {},
  tiers: readonly string[] = ['mini', 'minor', 'major'],
  more: Readonly<Record<string, SourceNode>> = {},
  pictures: Readonly<Record<number, string>> = {},
  isSmall = false,
): SourceNode =>
  container(
    {
      id,
      ...likeSymbol,
      hidden: true,
      states: {
        default: to({ visible: false }),
        held: [there, on('flash', to({ alpha: 0 }))],
        land: [there, sound('coin'), par(to({ scale: [1.35, 1] }, 260, 'spring'), flash)],
        cheer: [there, sound('win-2'), repeat(2, par([to({ scale: 1.18 }, 170), to({ scale: 1 }, 170)], flash))],
        collect: [there, sound('coin'), par([to({ scale: 1.3 }, 140), to({ scale: 1, tint: '#8a8494' }, 160)], flash)],
        twinkle: flash,
        ...states,
      },
    },
    looks(
      { id: 'kind' },
      {
        coin: container({}, coinPicture(pictures), text('', 'label', { id: 'value', ...(isSmall ? largeValue : usualValue) })),
        ...Object.fromEntries(tiers.map((tier) => [tier, emblem(tier, tiers, { scale: 1.08 })])),
        ...more,
      },
    ),
    halo(220, '#ffe46a', { id: 'flash', alpha: 0, blend: 'add' }),
  );

/** Now and then light runs over the coins of a board, from the left. */
const glinting = (cell: string): States => {
  const { reel, line } = cellOf(cell);
  const glint = on('flash', to({ alpha: 0.6 }, 160), to({ alpha: 0 }, 440));
  return { idle: [there, on('flash', to({ alpha: 0 })), wait(110 * reel + 60 * line), forever(glint, wait(1900))] };
};

const freeSpinsOn = (symbol: string): SourceNode =>
  container(
    {},
    halo(200, '#ffe46a', { alpha: 0.7 }),
    sprite(`symbols/${symbol}`, { y: -8, scale: 0.95 }),
    sprite('ui/meter-red', { y: 46, size: [112, 42] }),
    text('+', 'label', { y: 45, size: [96, 36], fontSize: 32 }),
  );

/** A cell that is a reel of its own: the ghost of a coin runs through it. */
const socket = (cell: string, theme: string): SourceNode => {
  const ms = 190 + ((cellOf(cell).reel * 7 + cellOf(cell).line * 13) % 5) * 14;
  const passing = par(to({ y: [-34, 34] }, ms, 'linear'), [to({ alpha: [0, 0.9] }, ms / 2, 'linear'), to({ alpha: 0 }, ms / 2, 'linear')]);
  return container(
    {
      id: `socket_${cell}`,
      states: { spin: on('ghost', forever(passing)), still: on('ghost', to({ y: [-12, 0], alpha: 0.1 }, 160, 'spring')) },
    },
    sprite(`${theme}/socket`, { size: full }),
    container(likeSymbol, sprite('symbols/coin-blur', { id: 'ghost', scale: 0.7, alpha: 0.1 })),
  );
};

const tally = (counter: Settings['counter']): SourceNode => {
  const counts = counter !== false;
  return plaque(
    'tally',
    counts ? 460 : 290,
    'ui/meter-green',
    counter === undefined && beforeTries('machine_tries'),
    counts && text('', 'amount', { id: 'txt_respins', at: 'left', x: 140, size: [44, 46], fontSize: 40 }),
    container(
      { margin: [counts ? 200 : 20, 7, 10, 7], upright: { margin: [counts ? 200 : 20, 3, 10, 3] } },
      sprite('ui/inset', { size: full }),
      sprite('ui/coin', { at: 'left', x: -6, size: [42, 42] }),
      text('', 'amount', { id: 'txt_coins', size: full, margin: [40, 0, 8, 1], fontSize: 29 }),
    ),
  );
};
/** What the number on the tally counts. */
export const beforeTries = (words: string): SourceNode => text(words, 'label', { at: 'left', x: 20, size: [116, 36], fontSize: 27 });

/** On light reels a glow would hide what turns in the cell. */
const lastCell = (hasGlow: boolean): SourceNode =>
  container(
    {
      id: 'grand_jp_anticipator',
      size: [140, 130],
      hidden: true,
      states: {
        default: [to({ alpha: 0 }, 160), to({ visible: false })],
        show: [
          to({ visible: true, alpha: 1 }),
          sound('anticipation'),
          on('lastCellLight', forever(to({ scale: 1.08 }, 240), to({ scale: 1 }, 240))),
        ],
      },
    },
    container(
      { id: 'lastCellLight', size: full },
      hasGlow && halo(300, '#ff6a2e', { blend: 'add' }),
      sprite('ui/reel-light', { size: full }),
    ),
  );

/** What is grabbed, and what to say of it. */
interface Grab {
  readonly title: string;
  readonly symbol: string;
  /** It takes the place of the chest. */
  readonly picture: string;
  readonly stays: string;
  readonly rule: string;
}
const coinsInChest: Grab = {
  title: 'machine_coin_grab',
  symbol: 'coin',
  picture: 'ui/chest-open',
  stays: 'machine_coins_stay',
  rule: 'machine_coin_grab_rule',
};

export const coinGrabIntro = (theme: string, { title, symbol, picture, stays, rule } = coinsInChest): SourceNode =>
  present(
    theme,
    title,
    mainButton('btn_start'),
    pair(symbol, { y: -60 }),
    sprite(picture, { size: [220, 220], y: -74 }),
    line(stays, { at: 'bottom', y: -66, fontSize: 40 }),
    hint(rule),
  );
/** The usual scenes of a grab, for other things than coins. */
export const grabScenes = (theme: string, grab: Grab): Readonly<Record<string, SourceNode>> => ({
  'slot/coinGrab/popups/start@.object': coinGrabIntro(theme, grab),
  'slot/coinGrab/popups/win@.object': total(theme, grab.title, grab.symbol),
});

export const coinGrab: KitLook<'coinGrab'> = (
  { start, end, jackpots, specials, extras = {}, blank, icons, counter, field: boards },
  theme,
  machine,
) => ({
  around: {
    onField: (field) => [
      container(
        {
          id: boardOf(field),
          hidden: true,
          states: { show: to({ visible: true, alpha: [0, 1] }, 400), hide: [to({ alpha: 0 }, 400), to({ visible: false })] },
        },
        blank === undefined && cellsOf(machine, (cell) => socket(cell, theme), field),
      ),
      cellsOf(
        machine,
        (cell) =>
          coin(
            coinAt(cell),
            glinting(cell),
            [...new Set(['mini', 'minor', 'major', ...Object.keys(jackpots)])],
            Object.fromEntries(
              Object.entries(extras).map(([name, { icon, freeSpins }]) => {
                const symbol = pictureOfIcon(machine, icon);
                return [name, freeSpins ? freeSpinsOn(symbol) : sprite(`symbols/${symbol}`)];
              }),
            ),
            icons.length > 1 ? Object.fromEntries(icons.map((icon) => [icon, pictureOfIcon(machine, icon)])) : {},
            (Array.isArray(boards) && boards.includes(field)) || fieldsOf(machine)[field]!.rows > 5,
          ),
        field,
      ),
    ],
    reels: [lastCell(blank === undefined), { ...tally(counter), order: 1 }], // over the counter of free spins
  },
  scenes: {
    ...Object.fromEntries((typeof start === 'function' ? [] : [start || []].flat()).map((path) => [path, coinGrabIntro(theme)])),
    [end]: total(theme, 'machine_coin_grab', 'coin'),
    ...specialCoinScenes(specials),
  },
});
