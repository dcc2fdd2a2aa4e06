import {
  button,
  column,
  container,
  forever,
  full,
  on,
  par,
  repeat,
  row,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  visible,
  wait,
} from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import type { KitLook } from '../look/kit.ts';
import { coinsWon, gift, pair, ribbon } from '../look/popups.ts';
import { festiveStage } from '../look/world.ts';
import { matches, secret } from './jackpot-pick.ts';
import { emblem } from './jackpots.look.ts';
import { tiersOf } from './jackpots.ts';

const beat = repeat(3, to({ scale: 1.18 }, 180), to({ scale: 1 }, 180));

/** It turns over to show its prize. */
function item(id: number, picture: string, tiers: readonly string[]): SourceNode {
  const face = (type: string) => [visible('closed', false), visible(`face_${type}`), to({ y: 0 })];
  const states = [...tiers, secret].flatMap((type) => [
    [`open_${type}`, [to({ scaleX: 0 }, 120, 'in'), face(type), sound('coins'), to({ scaleX: 1 }, 260, 'spring')]],
    [`static_${type}`, face(type)],
    [`dim_${type}`, [face(type), to({ tint: '#6a6480', scale: 0.88 }, 400)]],
  ]);
  const worth = (tier: string) =>
    text('', 'amount', {
      id: `txt_${tier}`,
      at: 'bottom',
      y: 4,
      size: [130, 32],
      fontSize: 27,
      hidden: true,
      states: { text_0: to({ visible: true }) },
    });
  return button(
    `item_${id}`,
    {
      size: [150, 142],
      states: {
        ...Object.fromEntries(states),
        up: [to({ y: -8 }, 160), on('light', to({ alpha: 0.8 }, 160))],
        win: [on('light', to({ alpha: 1 })), beat],
      },
    },
    halo(210, '#ffe46a', { id: 'light', alpha: 0.15 }),
    container(
      { id: 'closed' },
      sprite(picture, {
        size: [134, 134],
        states: { wait: [wait(id * 110), forever(to({ angle: -5 }, 90), to({ angle: 5 }, 90), to({ angle: 0 }, 90), wait(2200))] },
        state: 'wait',
      }),
    ),
    tiers.map((tier) => [emblem(tier, tiers, { id: `face_${tier}`, y: -6, hidden: true }), worth(tier)]),
    sprite('ui/chest-open', { id: `face_${secret}`, size: [130, 130], hidden: true }),
  );
}

const highlight = (tier: string, tiers: readonly string[]): SourceNode =>
  container(
    {
      id: `jp_${tier}`,
      size: [168, 64],
      states: {
        choose: [to({ tint: '#ffffff' }), to({ scale: [1.25, 1] }, 320, 'spring')],
        win: [sound('win-3'), to({ tint: '#ffffff' }), beat, wait(400)],
      },
      tint: '#9a94b0',
    },
    sprite('ui/panel-purple', { size: full }),
    emblem(tier, tiers, { x: -50, scale: 0.56 }),
    text('', 'amount', { id: 'value', x: 32, size: [88, 40], fontSize: 30 }),
  );

export const jackpotPick: KitLook<'jackpotPick'> = ({ scene, secretScene, secrets, picture }, theme, machine) => {
  const tiers = Object.keys(tiersOf(machine));
  const count = matches * tiers.length + secrets.length;
  const items = Array.from({ length: count }, (_, id) => item(id, picture, tiers));
  const uprightColumns = Math.ceil(count / 5);
  const upright = { columns: uprightColumns, scale: Math.min(1.3, 680 / (164 * uprightColumns)) }; // as wide as the ribbon
  return {
    scenes: {
      [scene]: container(
        {},
        container(
          {
            id: 'bonusGame',
            states: {
              show: [sound('big-win'), par(to({ alpha: [0, 1] }, 160), on('board', to({ scale: [0.7, 1] }, 360, 'spring')))],
              hide: to({ alpha: 0 }, 240, 'in'),
              default: to({ visible: false }),
            },
          },
          festiveStage(theme),
          column(
            { id: 'board', gap: 14, fit: 0.95 },
            ribbon('machine_match_three', { at: 'middle', y: 0, size: [680, 88] }),
            row(
              { gap: 6 },
              tiers.map((tier) => highlight(tier, tiers)),
            ),
            column({ gap: 14, columns: Math.ceil(count / 3), upright }, items),
          ),
        ),
      ),
      [secretScene]: gift(theme, 'machine_secret', coinsWon(pair('coin', { x: 222, y: -124, scale: 0.9 }), 'machine_you_won')),
    },
  };
};
