import {
  clip,
  container,
  forever,
  full,
  on,
  par,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  visible,
  wait,
} from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { burst, flare, flash, glowingFrame, sparks } from '../../machine/look/light.ts';
import { cellsOf, likeSymbol, type Look, whileWaiting } from '../../machine/look/parts.ts';
import { hint, wonFreeSpins } from '../../machine/look/popups.ts';
import { range } from '../../runtime/numbers.ts';
import { digging } from './machine.ts';
import { bonusField, middleCell } from './relic.ts';
import { shaft } from './sticky-reels.ts';

const passing = [1, 2, 3, 4, 5];
const grains = range(9);

/** A reel that is dug out: a slab covers it while it turns, and relics run past behind that when it lifts. */
const stickyReel = (theme: string): SourceNode =>
  container(
    {
      states: {
        static: [visible('slab', false), on('running', to({ alpha: 0 }))],
        cover: [visible('slab'), on('slab', to({ y: [-430, 0] }, 260, 'in')), sound('reel-stop-3')],
        reveal: [on('running', to({ alpha: 1 })), on('slab', to({ y: -430 }, 320, 'in')), visible('slab', false)],
        stop: [par(on('running', to({ alpha: 0 }, 160)), flare(420)), sound('reel-stop-1')],
        dig: [
          on('slab', to({ visible: true, y: 0 })),
          on('running', to({ alpha: 0 })),
          sound('scatter-3'),
          par(to({ scale: [1.12, 1] }, 260, 'spring'), burst(220, 700)),
          par(on('slab', to({ y: 430 }, 420, 'in')), flare(700)),
          visible('slab', false),
          wait(150),
        ],
        hide: to({ alpha: 0 }, 260),
      },
    },
    clip(
      { size: full },
      container(
        { id: 'running', size: full, alpha: 0 },
        sprite(`${theme}/reel`, { size: full }),
        container(
          { states: { run: forever(to({ y: [-138, 0] }, 130, 'linear')) }, state: 'run' },
          passing.map((rank, i) => sprite(`symbols/${theme}-${rank}-blur`, { y: (i - 2) * 138 })),
        ),
      ),
      sprite(`${theme}/slab`, { id: 'slab', size: full }),
    ),
    glowingFrame('#ffd86a', { margin: -2 }),
    flash('#ffd86a'),
    sparks,
  );

/** The relic stands in the middle of its field. */
const relicScene = (theme: string): SourceNode =>
  container(
    {
      id: 'relicScene',
      size: full,
      hidden: true,
      states: {
        default: to({ visible: false }),
        show: [
          to({ visible: true }),
          sound('level-up'),
          par(on('middleCoinHolder', to({ y: [180, 0], scale: [0.4, 1] }, 700, 'spring')), flare(900), burst(180, 800)),
        ],
        idle: [to({ visible: true }), on('middleCoinHolder', forever(to({ y: -5 }, 900), to({ y: 5 }, 900)))],
        fed: [on('middleCoinHolder', to({ scale: [1.18, 1] }, 300, 'spring'))],
      },
    },
    sprite('ui/panel-gold', { size: full, margin: 2 }),
    rays(210, '#fff0a0', { alpha: 0.8 }),
    container({ id: 'middleCoinHolder', ...likeSymbol }, sprite(`${theme}/relic`, { size: [126, 126] })),
    flash(),
    sparks,
  );

const middleCoinReward = container(
  {
    id: 'middleCoinReward',
    hidden: true,
    states: {
      default: to({ visible: false }),
      static: [to({ visible: true }), sound('win-3'), to({ scale: [0.3, 2.1] }, 420, 'spring'), wait(350)],
      shrink: to({ scale: 1 }, 700),
    },
  },
  halo(260, '#ffe46a'),
  sprite('symbols/coin', { scale: 1.1 }),
  text('', 'label', { id: 'value', size: [100, 54], fontSize: 44 }),
);

/** Somebody digs in the reel, and sand trickles through it. */
const diggingScene = (theme: string): SourceNode =>
  container(
    { size: full, alpha: 0, states: whileWaiting },
    clip(
      { size: full },
      grains.map((grain) =>
        sprite('fx/halo', {
          x: ((grain * 53) % 130) - 65,
          size: [16, 26],
          tint: '#ffd88a',
          states: { trickle: [wait(grain * 70), forever(to({ y: [-230, 230] }, 420 + ((grain * 37) % 160), 'linear'))] },
          state: 'trickle',
        }),
      ),
    ),
    sprite('ui/reel-light', { size: full, margin: -4, tint: '#ffc85a' }),
    sprite(`${theme}/spade`, {
      at: 'bottom',
      y: -4,
      size: [112, 112],
      states: { dig: forever(to({ angle: -26, y: -40 }, 190, 'out'), to({ angle: 10, y: 4 }, 150, 'in')) },
      state: 'dig',
    }),
  );

export const look: Look = (theme, machine) => ({
  around: {
    onField: (field) => field === bonusField && cellsOf(machine, (cell) => cell === middleCell && relicScene(theme), field),
    inside: {
      [`paper_${bonusField}`]: container(
        { order: 1, size: full },
        cellsOf(machine, () => sprite(`${theme}/earth`, { size: full, margin: -2 }), bonusField),
      ),
    },
    reels: middleCoinReward,
  },
  scenes: {
    [shaft]: stickyReel(theme),
    [digging]: diggingScene(theme),
    'slot/popups/freespins/start@.object': wonFreeSpins(
      theme,
      'machine_congratulations',
      'machine_free_spins',
      hint('machine_dug_out_hint'),
    ),
  },
});
