import { container, full, on, sound, type SourceNode, sprite, text, to, visible, wait } from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { pickBoard, pickTotal } from '../../framework/look/pick-board.ts';
import { gameArriving, stage } from '../../framework/look/popups.ts';
import type { KitLook } from '../look/kit.ts';
import { amount, line, mainButton, present, ribbon, shareOption } from '../look/popups.ts';
import { festiveStage } from '../look/world.ts';
import { scenes, type Settings, toldPrizes } from './pick-round.ts';

/** The best one stands in the middle and higher. */
const podium = [
  { x: 0, y: -4, scale: 1 },
  { x: -186, y: 34, scale: 0.8 },
  { x: 186, y: 34, scale: 0.8 },
];

const prizes = ({ won }: Settings): SourceNode[] =>
  podium
    .slice(0, toldPrizes)
    .map((place, i) =>
      container(
        { size: [190, 210], ...place },
        halo(250, i ? '#ffffff' : '#ffe46a', { alpha: 0.5 }),
        sprite(won, { size: [150, 118], y: -36 }),
        text('', 'amount', { id: `txt_jackpot_${i}`, at: 'bottom', y: -14, size: [186, 52], fontSize: 42 }),
      ),
    );

const round = ({ closed, won, lost, values, counter }: Settings, ground: SourceNode): SourceNode =>
  container(
    { states: gameArriving('ribbon', 'board', 'sum') },
    ground,
    container(
      { id: 'game', margin: 16 },
      ribbon('machine_pick_until_empty', { at: 'top', y: 0, size: [700, 84], upright: { y: 90 } }),
      container(
        { margin: [0, 92, 0, 84], upright: { margin: 0 } }, // between ribbon and sum
        container(
          { size: [1600, 470], fit: 1, narrow: { size: [720, 480] }, upright: { size: full, fit: 0 } },
          pickBoard(
            { count: values.length, columns: values.length / 2, closed, won, lost },
            { scale: 1.5, narrow: { columns: 4, scale: 1 }, upright: { columns: 3, scale: 1.26 } },
          ),
        ),
      ),
      counter !== undefined &&
        container(
          { at: 'top right', size: [170, 76], narrow: { size: [100, 132] } }, // beside the ribbon
          sprite(counter, { at: 'left', size: [76, 76], narrow: { at: 'top' } }),
          text('', 'amount', { id: 'txt_counter', at: 'right', size: [88, 56], fontSize: 46, narrow: { at: 'bottom' } }),
        ),
      pickTotal('machine_total_win', { hasMultiplier: true, id: 'sum', at: 'bottom', y: -4, upright: { y: -90 } }),
    ),
  );

/** It bursts in, stays for a moment, and goes by itself. */
const best = ({ won }: Settings): SourceNode =>
  container(
    { states: { show: [sound('big-win'), on('prize', to({ scale: [0, 1] }, 400, 'spring')), wait(1300), to({ alpha: 0 }, 200, 'in')] } },
    container({ id: 'background', states: { show: to({ alpha: [0, 1] }, 160), default: to({ alpha: 1 }) } }, stage('blue')),
    container(
      { id: 'prize', size: [640, 460], fit: 0.9 },
      rays(760, '#ffe46a', { alpha: 0.6 }),
      sprite(won, { size: [400, 312], y: -30 }),
      ribbon('machine_best_prize'),
      text('', 'shout', { id: 'txt_totalWin', at: 'bottom', y: 30, size: [600, 130], fontSize: 108 }),
    ),
  );

/** A heap for small wins, an open chest between heaps for big ones. */
const win = (theme: string): SourceNode =>
  present(
    theme,
    'machine_total_win',
    mainButton('btn_backToGame'),
    container(
      {
        id: 'pages',
        states: {
          small_win: [visible('small'), visible('big', false)],
          big_win: [visible('small', false), visible('big')],
        },
      },
      sprite('ui/coins-2', { id: 'small', size: [280, 218], y: -70 }),
      container(
        { id: 'big', hidden: true },
        halo(460, '#ffe46a', { y: -70 }),
        [-1, 1].map((side) => sprite('ui/coins-3', { x: side * 168, y: -34, size: [210, 164] })),
        sprite('ui/chest-open', { size: [240, 240], y: -76 }),
      ),
    ),
    amount({ at: 'bottom', y: -50, size: [520, 96] }, 66),
    shareOption,
  );

export const pickRound: KitLook<'pickRound'> = (settings, theme, { id }) => ({
  scenes: {
    [scenes.start]: present(
      theme,
      'machine_bonus_round',
      mainButton('btn_start'),
      line('machine_best_prizes', { y: 14, fontSize: 36 }),
      prizes(settings),
    ),
    [scenes.round]: round(settings, festiveStage(theme)),
    [scenes.best]: best(settings),
    [scenes.win]: win(theme),
  },
});
