import {
  button,
  type Child,
  container,
  forever,
  full,
  looks,
  type Look,
  type SourceNode,
  sprite,
  text,
  type TextLook,
  to,
  wait,
} from '../../engine/scenes/source.ts';
import { captionButton, roundButton } from '../../framework/look/buttons.ts';

/** Units that the panel takes of an upright screen. */
export const panelHeight = 252;

const number = (id: string, look: Look & TextLook = {}): SourceNode =>
  text('', 'number', { id, size: full, margin: [12, 4, 12, 6], fontSize: 30, ...look });

/** A dark field with its name above it. */
const captioned = (name: string, { id, ...look }: Look & { readonly id: string }, inside: Child, nameLook: Look = {}): SourceNode =>
  container(
    { id, size: [92, 78], ...look },
    text(name, 'caption', { id: `${id}Name`, at: 'top', size: ['100%', 22], tint: '#ffc4ee', ...nameLook }),
    container({ margin: [0, 24, 0, 2] }, sprite('ui/inset', { size: full }), inside),
  );

/** What the big button says, on its ground. */
const face = (colour: 'green' | 'red' | 'gold', words: SourceNode, below: string): SourceNode =>
  container({}, sprite(`ui/spin-${colour}`, { size: full }), words, text(below, 'caption', { y: 38, fontSize: 15, size: ['70%', 20] }));
const word = (key: string, style: string) => text(key, style, { fontSize: 44, size: ['82%', 56], y: -6 });
const count = (id: string) => text('', 'button-gold', { id, fontSize: 64, size: ['70%', 70], y: -10 });

const spinButton = button(
  'spinBtn',
  {
    at: 'bottom right',
    x: -16,
    y: -14,
    size: [188, 188],
    narrow: { scale: 0.86, x: -4, y: 0 },
    upright: { at: 'bottom', x: 0, y: -28, scale: 1.24 },
  },
  container(
    {
      id: 'spinPulse',
      states: { breathe: forever(to({ scale: 1.03 }, 1200, 'linear'), to({ scale: 1 }, 1200, 'linear')), still: to({ scale: 1 }, 120) },
      state: 'breathe',
    },
    looks(
      { id: 'spinLook' },
      {
        spin: face('green', word('machine_spin', 'button'), 'machine_hold_auto'),
        stop: face('red', word('machine_stop', 'button-red'), ''),
        auto: face('gold', count('autoTxt'), 'machine_stop'),
        free: face('gold', count('freeTxt'), 'machine_free_spins'),
      },
    ),
  ),
);

/** Lies between the buttons; on an upright screen below the reels, that far from the middle. */
export const winBox = (theme: string, uprightY: number): SourceNode =>
  captioned(
    'machine_win',
    {
      id: 'win',
      at: 'bottom',
      size: ['100%', 78],
      y: -18,
      margin: [648, 0, 242, 0],
      narrow: { margin: [526, 0, 210, 0] },
      upright: { at: 'middle', y: uprightY, margin: [96, 0, 96, 0], size: ['100%', 112] },
    },
    [
      sprite(`${theme}/panel`, { size: full, gone: true, upright: { gone: false } }),
      looks(
        { id: 'winLook' },
        {
          notice: text('', 'label', { id: 'noticeTxt', size: full, margin: [16, 4, 16, 6], upright: { scale: 1.4 } }),
          amount: number('winTxt', { margin: [16, 2, 16, 4], upright: { scale: 1.5 } }),
        },
      ),
    ],
    { upright: { gone: true } },
  );

/** Tells how high the highest bet is, for whoever has just chosen it. */
const maxTip = (theme: string): SourceNode =>
  container(
    {
      id: 'maxTip',
      at: 'bottom left',
      x: 458,
      y: -100,
      size: [220, 82],
      pivot: 'bottom',
      hidden: true,
      narrow: { x: 340 },
      upright: { at: 'bottom right', x: -16, y: -244 },
      states: {
        show: [
          to({ visible: true, alpha: 1 }),
          to({ scale: [0.5, 1] }, 240, 'spring'),
          wait(1600),
          to({ alpha: 0 }, 200, 'in'),
          to({ visible: false }),
        ],
      },
    },
    sprite(`${theme}/panel`, { size: full }),
    text('machine_highest_bet', 'caption', { at: 'top', y: 12, size: ['84%', 22] }),
    text('', 'amount', { id: 'maxTipTxt', at: 'bottom', y: -10, size: ['84%', 38], fontSize: 32 }),
  );

/** Bets and the big button along the lower edge; upright, they gather round the button. */
export const panel = (theme: string): SourceNode => {
  const size = 52;
  return container(
    { id: 'panel', at: 'bottom', size: ['100%', 102], upright: { size: ['100%', panelHeight] } },
    sprite(`${theme}/bar`, { size: full }),
    roundButton('infoBtn', 'info', { at: 'bottom left', x: 20, y: -22, size, upright: { at: 'bottom right', x: -140, y: -54 } }),
    captioned(
      'machine_lines',
      { id: 'lines', at: 'bottom left', x: 92, y: -18, narrow: { gone: true }, upright: { gone: true } },
      number('linesTxt'),
    ),
    captioned(
      'machine_total_bet',
      { id: 'bet', at: 'bottom left', x: 204, y: -18, size: [284, 78], narrow: { x: 92 }, upright: { x: 24, y: -142, size: [200, 84] } },
      number('betTxt', { margin: [58, 4, 58, 6], upright: { margin: [12, 4, 12, 6] } }),
    ),
    roundButton('lessBtn', 'minus', {
      colour: 'blue',
      at: 'bottom left',
      x: 205,
      y: -22,
      size,
      narrow: { x: 93 },
      upright: { x: 34, y: -54 },
    }),
    roundButton('moreBtn', 'plus', {
      colour: 'blue',
      at: 'bottom left',
      x: 435,
      y: -22,
      size,
      narrow: { x: 323 },
      upright: { x: 142, y: -54 },
    }),
    captionButton('maxBtn', 'machine_max_bet', {
      colour: 'gold',
      at: 'bottom left',
      x: 506,
      y: -18,
      size: [124, 60],
      fontSize: 23,
      narrow: { x: 388 },
      upright: { at: 'bottom right', x: -36, y: -150, scale: 1.2 },
    }),
    roundButton('fastBtn', 'bolt', { at: 'bottom right', x: -44, y: -54, size, gone: true, upright: { gone: false } }),
    spinButton,
    maxTip(theme),
  );
};
