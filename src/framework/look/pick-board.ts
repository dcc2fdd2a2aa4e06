/** Closed things in a grid, of which the player opens one after the other. Machines and bonus games draw theirs with it. */

import {
  button,
  column,
  container,
  forever,
  full,
  type Look,
  on,
  par,
  row,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  visible,
  wait,
} from '../../engine/scenes/source.ts';
import { halo } from './parts.ts';

export interface PickBoard {
  readonly count: number;
  /** Of a closed item, of one that has won, and of one that ends the game. */
  readonly closed: string;
  readonly won: string;
  readonly lost: string;
  /** Lying; upright there is one less. */
  readonly columns?: number;
  /** How far above an item's lower edge its amount stands. */
  readonly amountUp?: number;
}

const nod = forever(to({ angle: -5 }, 90), to({ angle: 5 }, 90), to({ angle: 0 }, 90), wait(2600));

/** Code switches it on while it can be picked. States `win` and `lose` open an item, `dim_win` and `dim_lose` show what nobody has picked, `gone` takes it away; its amount is the text `value`. */
function pickItem(id: number, { closed, won, lost, amountUp = -2 }: PickBoard): SourceNode {
  const face = (shown: 'won' | 'lost') => [visible('closed', false), visible(shown)];
  const valued = visible('value');
  const turn = (...steps: Parameters<typeof par>) => [to({ scaleX: 0 }, 110, 'in'), ...steps, to({ scaleX: 1 }, 260, 'spring')];
  const dimmed = to({ tint: '#7a7492', scale: 0.86 }, 260);
  return button(
    `item_${id}`,
    {
      size: [172, 150],
      touchable: false,
      states: {
        default: [visible('closed'), visible('won', false), visible('lost', false)],
        win: [turn(face('won'), valued, on('light', to({ alpha: 0.9 })), sound('coins')), wait(300)],
        lose: [turn(face('lost'), sound('error')), wait(700)],
        dim_win: [turn(face('won'), valued), dimmed],
        dim_lose: [turn(face('lost')), dimmed],
        gone: to({ alpha: 0, scale: 0.7 }, 300, 'in'),
      },
    },
    halo(250, '#ffe46a', { id: 'light', alpha: 0.14 }),
    sprite(closed, { id: 'closed', size: [146, 146], states: { nod: [wait(id * 170), nod] }, state: 'nod' }),
    sprite(won, { id: 'won', size: [138, 138], y: -8, hidden: true }),
    sprite(lost, { id: 'lost', size: [126, 126], hidden: true }),
    text('', 'label', { id: 'value', at: 'bottom', y: -amountUp, size: [168, 46], fontSize: 38, hidden: true }),
  );
}

export const pickBoard = (board: PickBoard, { upright, ...look }: Look = {}): SourceNode => {
  const { count, columns = Math.ceil(count / 3) } = board;
  const items = Array.from({ length: count }, (_, id) => pickItem(id, board));
  return column({ id: 'board', gap: 6, columns, size: ['own', 'own'], ...look, upright: { columns: columns - 1, ...upright } }, items);
};

/** What the picks have brought, in `txt_totalWin`, and if wanted how often it counts, in `txt_multiplier`. */
export const pickTotal = (
  caption: string,
  { hasMultiplier = false, ...look }: Look & { readonly hasMultiplier?: boolean } = {},
): SourceNode =>
  row(
    { gap: 18, size: ['own', 76], ...look },
    container(
      {
        id: 'total',
        size: [400, 76],
        states: { show: [to({ scale: 1.08 }, 90), to({ scale: 1 }, 240, 'spring')], static: to({ scale: 1 }) },
      },
      halo(560, '#ffd84a', {
        id: 'win_blast',
        alpha: 0,
        states: { show: [to({ alpha: 0.9 }, 120), to({ alpha: 0 }, 420)], default: to({ alpha: 0 }) },
      }),
      sprite('ui/panel-purple', { size: full }),
      text(caption, 'caption', { at: 'top', y: 5, size: [300, 26], fontSize: 22 }),
      text('0', 'amount', { id: 'txt_totalWin', size: full, margin: [24, 27, 24, 4], fontSize: 42 }),
    ),
    hasMultiplier &&
      container(
        { id: 'multiplier', size: [92, 92], states: { show: to({ scale: [0, 1] }, 320, 'spring'), hide: to({ visible: false }) } },
        sprite('ui/burst-red', { size: full }),
        text('', 'title', { id: 'txt_multiplier', size: [72, 44], fontSize: 38 }),
      ),
  );
