import {
  button,
  column,
  container,
  fill,
  full,
  looks,
  on,
  par,
  row,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  visible,
  visibleOnly,
  wait,
} from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { flyingIcon } from '../../machine/kit/flying-icons.look.ts';
import { flyIconScene } from '../../machine/kit/flying-icons.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import { type Look, small, widgetAmount } from '../../machine/look/parts.ts';
import { amountBehind, ribbon } from '../../machine/look/popups.ts';
import { range } from '../../runtime/numbers.ts';
import { desk, infoButton, lockPlace, ticketScene } from './bingo.ts';
import { mostItems, side } from './ticket.ts';
import { chestScene } from './vault.ts';

const gleam = '#bfe8ff';
const items = ['chest', 'diamond'] as const;

/** A number, what lies on it, and the stamp that it gets. */
const cell = (theme: string, i: number): SourceNode =>
  container(
    {
      id: `cell_${i}`,
      size: [96, 84],
      states: [
        Object.fromEntries(['plain', ...items].map((kind) => [kind, visibleOnly(items, kind)])),
        {
          open: visible('seal', false),
          won: on('seal', to({ visible: true, alpha: 1, scale: 1 })),
          stamp: [
            on('seal', to({ visible: true }), to({ scale: [2.6, 1], alpha: [0, 1] }, 200, 'in')),
            par(sound('reel-stop-5'), flare(300), burst(60)),
          ],
        },
      ],
    },
    sprite('ui/inset', { size: full, margin: 3, alpha: 0.75 }),
    items.map((item) => sprite(`${theme}/${item}`, { id: item, at: 'bottom right', x: -7, y: -6, size: [40, 40], hidden: true })),
    text('', 'number', { id: 'num', size: [86, 56], fontSize: 42 }),
    sprite(`${theme}/seal`, { id: 'seal', size: [82, 82], hidden: true, angle: (i % 5) * 9 - 18 }),
    flash(gleam),
    sparks,
  );

const ticket = (theme: string): SourceNode =>
  container(
    {
      states: {
        show: [
          sound('popup-open'),
          par(on('shade', to({ alpha: [0, 0.66] }, 200)), on('ticket', to({ y: [300, 0], scale: [0.4, 1], alpha: [0, 1] }, 320, 'spring'))),
        ],
        hide: [
          sound('popup-close'),
          par(on('shade', to({ alpha: 0 }, 200)), on('ticket', to({ y: 300, scale: 0.4, alpha: 0 }, 260, 'in'))),
        ],
      },
    },
    button('anywhere', { size: [2400, 2400] }, fill('#050a20', { id: 'shade', size: full, alpha: 0 })),
    container(
      { id: 'ticket', size: [560, 590], y: 14, fit: 0.8 },
      looks(
        { id: 'background_ticket', size: full },
        {
          plain: sprite(`${theme}/popup`, { size: full }),
          golden: container({}, sprite(`${theme}/popup`, { size: full }), sprite('ui/panel-gold', { size: full, margin: 14 })),
        },
      ),
      ribbon('machine_bingo'),
      column(
        { y: 4, size: ['own', 'own'], gap: 4 },
        range(side).map((line) =>
          row(
            { gap: 4, size: ['own', 'own'] },
            range(side).map((place) => cell(theme, side * line + place)),
          ),
        ),
      ),
      amountBehind('machine_average_bet', 'txt_averageBet', { at: 'bottom', y: -24 }),
      text('', 'shout', {
        id: 'txt_multiplier',
        at: 'top right',
        x: 30,
        y: -26,
        size: [130, 90],
        fontSize: 72,
        states: { grow: [sound('win-2'), to({ scale: [2.4, 1] }, 380, 'spring'), wait(200)] },
      }),
      sprite(`${theme}/chest`, {
        id: 'gift',
        size: [190, 190],
        hidden: true,
        states: {
          show: [
            to({ visible: true }),
            sound('scatter-3'),
            to({ scale: [0, 1.1] }, 340, 'spring'),
            wait(240),
            to({ scale: 0.3, y: 240, alpha: 0 }, 300, 'in'),
            to({ visible: false, alpha: 1, y: 0 }),
          ],
        },
      }),
    ),
  );

/** Each state shows so many of the five. */
const itemBar = (theme: string): SourceNode =>
  container(
    {
      id: 'banana',
      at: 'bottom',
      y: -10,
      size: [144, 28],
      narrow: { gone: true },
      states: Object.fromEntries(
        range(mostItems + 1).map((count) => [
          `item_${count}`,
          range(mostItems).map((i) => on(`item_${i}`, to({ alpha: i < count ? 1 : 0.25 }))),
        ]),
      ),
    },
    looks(
      { id: 'items', size: full },
      Object.fromEntries(
        items.map((item) => [
          item,
          container(
            {},
            range(mostItems).map((i) => sprite(`${theme}/${item}`, { id: `item_${i}`, x: (i - 2) * 28, size: [27, 27], alpha: 0.25 })),
          ),
        ]),
      ),
    ),
  );

export const look: Look = (theme) => ({
  around: {
    left: container(
      {
        id: desk,
        size: [168, 148],
        narrow: small,
        upright: { size: [196, 104] },
        states: {
          fed: [sound('coin'), par(flare(360), burst(80), [to({ scale: 1.1 }, 90), to({ scale: 1 }, 230, 'spring')])],
          on: [sound('win-1'), par(flare(600), to({ scale: [1.2, 1] }, 400, 'spring'))],
        },
      },
      sprite(`${theme}/panel`, { size: full }),
      flash(gleam),
      button(
        infoButton,
        { size: full, states: { enabled: to({ brightness: 1 }, 200), disabled: to({ brightness: 0.6 }, 200) } },
        halo(120, '#ffffff', { at: 'top left', x: -6, y: -8, alpha: 0.35 }),
        sprite(`${theme}/ticket`, {
          at: 'top left',
          x: 10,
          y: 12,
          size: [64, 76],
          narrow: { at: 'top', x: 0, y: 6, size: [56, 66] },
          upright: { at: 'left', x: 16, y: 0, size: [68, 80] },
        }),
        widgetAmount({
          at: 'top right',
          x: -8,
          y: 34,
          size: [84, 38],
          narrow: { at: 'bottom', x: 0, y: -2, size: [92, 32] },
          upright: { at: 'right', x: -10, y: 0, size: [92, 42] },
        }),
      ),
      itemBar(theme),
      container({
        id: lockPlace,
        at: 'top right',
        x: -6,
        y: 6,
        size: [88, 104],
        narrow: { at: 'bottom', x: 0, y: 0, size: [104, 60] },
        upright: { at: 'right', x: -6, y: 0, size: [96, 92] },
      }),
      sparks,
    ),
  },
  scenes: {
    [flyIconScene]: flyingIcon(`symbols/${theme}-ball`, gleam),
    [ticketScene]: ticket(theme),
    [chestScene]: container(
      {
        states: {
          show: [
            sound('scatter-3'),
            par(on('chest', to({ scale: [0, 1] }, 360, 'spring')), flare(500), burst(190)),
            wait(800),
            to({ alpha: 0 }, 200, 'in'),
          ],
        },
      },
      container(
        { id: 'background', states: { show: to({ alpha: [0, 1] }, 160), default: to({ alpha: 1 }) } },
        fill('#050a20', { size: full, alpha: 0.66 }),
      ),
      flash(gleam),
      container(
        { id: 'chest', size: [360, 360] },
        sprite(`${theme}/chest`, { y: -30, size: [260, 260] }),
        text('', 'shout', { id: 'txt_progress', at: 'bottom', size: [300, 100], fontSize: 84 }),
      ),
      sparks,
    ),
  },
});
