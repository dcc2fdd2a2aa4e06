import {
  button,
  type Child,
  container,
  forever,
  full,
  type Look,
  on,
  par,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  wait,
} from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { gameArriving } from '../../framework/look/popups.ts';
import { clamp } from '../../runtime/numbers.ts';
import type { KitLook } from '../look/kit.ts';
import { pictureOfIcon } from '../look/parts.ts';
import { ribbon } from '../look/popups.ts';
import { festiveStage } from '../look/world.ts';
import { multiplierOf } from './pick-bonus.ts';

export const left = to({ alpha: 0.35, scale: 0.85 }, 240);

/** Behind a card, until it `standsOut` because the player has chosen it. */
export const lightBehind = (size: number, tint: string): SourceNode =>
  container({ id: 'light', alpha: 0 }, rays(size, tint, { turnMs: 9000 }));
export const standsOut = par(on('light', to({ alpha: 1 }, 240)), to({ scale: 1.1 }, 320, 'spring'));

/** In one row, so many units apart; upright, in rows of three, or four as two above two. */
export function placeOf(item: number, count: number, apart = 230): Look {
  const most = count === 4 ? 2 : 3;
  const [row, rows] = [Math.floor(item / most), Math.ceil(count / most)];
  const [inRow, x] = [Math.min(most, count - most * row), item - (count - 1) / 2];
  const scale = 230 / apart;
  return {
    x: x * apart,
    narrow: { x: x * apart * 0.8, scale: 0.8 },
    upright: { x: ((item % most) - (inRow - 1) / 2) * 228, y: (row - (rows - 1) / 2) * 260, scale },
  };
}

/** Four tall cards in a row; upright, two above two. */
export const placeOfFour = (item: number, apart: number): Look => ({
  ...placeOf(item, 4, apart),
  upright: { x: ((item % 2) - 0.5) * (apart + 16), y: (Math.floor(item / 2) - 0.5) * 370 + 110 },
});

/** In a row, but three stand in a triangle on an upright screen, as large as elsewhere and so many units below each other. */
export const placeInTriangle = (item: number, count: number, apart: number, below: number): Look =>
  count === 3
    ? { ...placeOf(item, count, apart), upright: { x: item ? (item - 1.5) * (apart + 20) : 0, y: item ? below - 90 : -90 } }
    : placeOf(item, count, apart);

/** It wriggles until somebody opens it. */
export const closedItem = (item: number, picture: string, place: Look): SourceNode =>
  button(
    `item_${item}`,
    {
      size: [200, 220],
      ...place,
      states: {
        // What was in it, if somebody says so, can still be read.
        left: par(
          on('shine', to({ alpha: 0 }, 240)),
          on('closed', to({ alpha: 0.3 }, 240)),
          on('value', to({ alpha: 0.8 }, 240)),
          to({ scale: 0.85 }, 240),
        ),
        open: [
          sound('coins'),
          par(
            on('light', to({ alpha: 1 }, 200)),
            on('closed', to({ y: 40, scale: 0.8 }, 240)),
            on('value', to({ scale: [0, 1] }, 320, 'spring')),
          ),
          wait(1200),
        ],
      },
    },
    halo(260, '#ffe46a', { id: 'shine', alpha: 0.5 }),
    container({ id: 'light', alpha: 0 }, rays(420, '#fff6b8', { alpha: 1 })),
    container(
      { id: 'closed' },
      sprite(picture, {
        size: [200, 200],
        states: { wait: [wait(item * 160), forever(to({ angle: -4 }, 90), to({ angle: 4 }, 90), to({ angle: 0 }, 90), wait(1800))] },
        state: 'wait',
      }),
    ),
    text('', 'shout', { id: 'value', y: -62, size: [260, 90], fontSize: 66, upright: { size: [214, 90] } }),
  );

/** One more for each card, side by side. */
const wildWidth = (item: number): number => Math.min(120, 190 / (item + 1));

/** A card that tells what the player will get. */
const card = (item: number, name: string, multiplier: number, place: Look, symbol?: string): SourceNode =>
  button(
    `item_${item}`,
    { size: [216, 340], ...place, states: { left, open: [sound('win-3'), to({ scale: 1.12 }, 300, 'spring'), wait(600)] } },
    sprite(`ui/panel-${['gold', 'pink', 'teal'][item % 3]}`, { size: full }),
    halo(220, '#ffffff', { y: -96, alpha: 0.5 }),
    text('', 'shout', { id: 'value', at: 'top', y: 10, size: [190, 124], fontSize: 104 }),
    text('machine_free_spins', 'title', { y: -22, size: [190, 36], fontSize: 30 }),
    symbol
      ? sprite(`symbols/${symbol}`, { y: 48, scale: 0.76 })
      : multiplier > 1
        ? text('', 'shout', { id: 'multiplier', y: 46, size: [180, 92], fontSize: 84 })
        : Array.from({ length: item + 1 }, (_, i) =>
            sprite('symbols/wild', { x: (i - item / 2) * wildWidth(item), y: 48, scale: wildWidth(item) / 150 }),
          ),
    text(`machine_${name}_${item}`, 'body', { at: 'bottom', y: -14, size: [186, 58], wrap: true, fontSize: 21 }),
  );

interface Choice {
  readonly item: number;
  readonly count: number;
  readonly caption: string;
  readonly light: string;
}
/** The same for a machine that draws what is special about each kind of free spins. */
export const choiceCard = (theme: string, { item, count, caption, light }: Choice, ...picture: Child[]): SourceNode =>
  button(
    `item_${item}`,
    {
      size: [276, 400],
      ...placeInTriangle(item, count, 300, 420),
      states: { left, open: [sound('win-3'), standsOut, wait(700)] },
    },
    lightBehind(760, light),
    sprite(`${theme}/panel`, { size: full }),
    halo(250, light, { y: -110, alpha: 0.6 }),
    text('', 'shout', { id: 'value', y: -124, size: [220, 124], fontSize: 112 }),
    text('machine_free_spins', 'title', { y: -36, size: [236, 40], fontSize: 30 }),
    picture,
    text(caption, 'body', { at: 'bottom', y: -20, size: [236, 60], wrap: true, fontSize: 22 }),
  );

/** A game that covers the reels: it has a title, and the items on their ground. */
export function pickScene(title: string, ground: SourceNode, ...items: Child[]): SourceNode {
  return container(
    { states: gameArriving('ribbon', 'items') },
    ground,
    container(
      { id: 'game' },
      ribbon(title, { at: 'middle', y: -250, size: [680, 88], upright: { y: -330 } }),
      container({ id: 'items', y: 30 }, items),
    ),
  );
}

/** On an upright screen there is room for them above a `pickScene`. */
export const heroesOnRibbon = (theme: string): SourceNode =>
  container(
    { at: 'top', size: ['100%', '50%'], gone: true, upright: { gone: false } },
    container({ margin: [0, 10, 0, 396] }, sprite(`${theme}/heroes`, { at: 'bottom', size: [620, 294], fit: 1 })),
  );

const uprightScale = (items: number, open: boolean): number => ({ 2: 1.44, 3: 1.2, 4: open ? 1 : 1.3 })[items] ?? 1;

export const pickBonus: KitLook<'pickBonus'> = ({ name, scene, picture, prizes, open, icons }, theme, machine) => ({
  scenes: {
    [scene]: pickScene(
      open ? 'machine_choose' : 'machine_pick_one',
      festiveStage(theme),
      heroesOnRibbon(theme),
      container(
        { scale: clamp(5 / prizes.length, 1, open ? 1.2 : 1.35), upright: { scale: uprightScale(prizes.length, open) } }, // the fewer, the larger
        prizes.map((prize, item) => {
          const place = placeInTriangle(item, prizes.length, 230, open ? 360 : 300);
          const icon = icons?.[item];
          const symbol = icon === undefined ? undefined : pictureOfIcon(machine, icon);
          return open ? card(item, name, multiplierOf(machine, prize), place, symbol) : closedItem(item, picture, place);
        }),
      ),
    ),
  },
});
