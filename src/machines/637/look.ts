import {
  container,
  forever,
  full,
  looks,
  on,
  par,
  repeat,
  row,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  wait,
} from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { usualTiers } from '../../machine/kit/jackpots.ts';
import { burst, flare, flash, glowingFrame, sparks } from '../../machine/look/light.ts';
import { type Look, onlyWithRoom, small } from '../../machine/look/parts.ts';
import { hint, wonFreeSpins } from '../../machine/look/popups.ts';
import { expandingScene } from './expanding.ts';
import { lampOf, lampsOf, progressSize } from './jackpot-progress.ts';
import { panel, panelMode } from './penguin-panel.ts';
import { retriggerScene } from './retrigger.ts';
import { goldenScene } from './scatter-icons.ts';
import { trail } from './win-again.ts';

const hop = [to({ y: -22, scale: 1.06 }, 140), to({ y: 0, scale: 1 }, 240, 'spring')];

/** Its keeper stands on a board that tells what scatters do. */
const penguinPanel = (theme: string): SourceNode =>
  container(
    {
      id: panel,
      size: [168, 232],
      narrow: small,
      upright: { size: [236, 120] },
      states: {
        default: [on('joy', to({ alpha: 0 }, 160)), on('keeper', forever(to({ angle: 3 }, 1300), to({ angle: -3 }, 1300)))],
        fed: [sound('coin'), par(on('keeper', hop), flare(360))],
        update: [sound('win-1'), on('keeper', repeat(2, hop))],
        reward: [sound('win-3'), on('joy', to({ alpha: 0.9 }, 200)), par(on('keeper', repeat(3, hop)), burst(150, 800)), wait(200)],
      },
      state: 'default',
    },
    rays(320, '#fff6b8', { id: 'joy', y: -30, alpha: 0, upright: { x: -66, y: 0 } }),
    container(
      { id: 'keeper', y: -22, upright: { x: -66, y: 0, scale: 1.02 }, narrow: { y: -12, scale: 0.88 } }, // below the jackpots
      sprite(`${theme}/keeper`, { size: [103, 103] }),
    ),
    looks(
      { id: panelMode, at: 'bottom', size: [168, 88], upright: { at: 'right', size: [140, 96] }, narrow: { size: [104, 40] } },
      {
        regular: container(
          { size: full },
          sprite(`${theme}/panel`, { size: full }),
          row(
            { y: -10, gap: 2, size: ['own', 'own'], narrow: { y: 0, scale: 0.64 }, upright: { y: -10, scale: 0.8 } },
            ['green', 'blue', 'red'].map((colour) => sprite(`symbols/${colour}-scatter`, { size: [48, 48] })),
          ),
          text('machine_free_spins', 'caption', {
            at: 'bottom',
            y: -9,
            size: ['88%', 20],
            fontSize: 19,
            ...onlyWithRoom,
            upright: { gone: false },
          }),
        ),
        freeSpins: container(
          { size: full },
          sprite(`${theme}/panel`, { size: full }),
          text('machine_win_again', 'caption', { at: 'top', y: 12, size: ['88%', 22], fontSize: 19, ...onlyWithRoom }),
          text('–', 'amount', { id: 'txt_winAgain', y: 12, size: ['86%', 46], fontSize: 40, narrow: { y: 0, size: ['86%', 34] } }),
        ),
      },
    ),
    flash('#fff6b8'),
    sparks,
  );

/** Three lamps on the plate of each jackpot, below its name. */
const lamps = (tier: string): SourceNode =>
  row(
    {
      id: lampsOf(tier),
      at: 'bottom left',
      x: 15,
      y: 6,
      gap: 3,
      size: ['own', 17],
      hidden: true,
      states: { default: to({ visible: false }), show: to({ visible: true, scale: [0, 1] }, 300, 'spring') },
    },
    Array.from({ length: progressSize }, (_, i) =>
      container(
        {
          id: lampOf(tier, i),
          size: [17, 17],
          states: {
            default: on(`lit_${tier}_${i}`, to({ alpha: 0 })),
            lit: on(`lit_${tier}_${i}`, to({ alpha: 1, scale: 1 })),
            light: [sound('coin'), on(`lit_${tier}_${i}`, to({ alpha: 1 }), to({ scale: [2.6, 1] }, 380, 'spring'))],
          },
        },
        sprite('ui/inset', { size: full }),
        sprite('symbols/red-scatter', { id: `lit_${tier}_${i}`, size: [19, 19], alpha: 0 }),
      ),
    ),
  );

const tints = { show_blue: '#5ab8ff', show_red: '#ff5a6a', show_gold: '#ffd84a' };

export const look: Look = (theme) => ({
  around: {
    left: penguinPanel(theme),
    inside: Object.fromEntries(Object.keys(usualTiers).map((tier) => [`jackpot_${tier}`, lamps(tier)])),
    reels: container(
      {
        id: 'wildsMultiplier',
        hidden: true,
        states: {
          default: to({ visible: false }),
          show: [
            to({ visible: true, x: 0, y: 0 }),
            sound('win-3'),
            par(to({ scale: [3.4, 1], alpha: [0, 1] }, 380, 'spring'), flare(700), burst(260, 700)),
            wait(300),
            to({ scale: 0.42, x: 320, y: -160 }, 300),
          ],
        },
      },
      rays(420, '#ffe46a', { alpha: 0.8 }),
      text('', 'shout', { id: 'value', size: [320, 190], fontSize: 170 }),
      flash(),
      sparks,
    ),
  },
  scenes: {
    'slot/popups/freespins/start_0.object': wonFreeSpins(
      theme,
      'machine_congratulations',
      'machine_free_spins',
      hint('machine_colours_hint'),
    ),
    'slot/popups/freespins/start_1.object': wonFreeSpins(theme, 'machine_super', 'machine_super_free_spins', hint('machine_many_scatters')),
    [retriggerScene]: container(
      {
        states: {
          show: [sound('level-up'), par(to({ alpha: [0, 1] }, 160), on('more', to({ scale: [0.2, 1] }, 420, 'spring'))), wait(900)],
          hide: to({ alpha: 0 }, 220),
        },
      },
      rays(1100, '#ffe9a0'),
      container(
        { id: 'more', size: [700, 330], fit: 0.9 },
        text('', 'shout', { id: 'txt_freeSpins', y: -50, size: [600, 220], fontSize: 200 }),
        text('machine_more_free_spins', 'title', { at: 'bottom', size: [680, 70], fontSize: 60 }),
      ),
    ),
    [goldenScene]: container(
      {
        states: {
          flash: [sound('coin'), on('light', to({ alpha: [0, 1], scale: [0.4, 1] }, 180))],
          fade: par(burst(110, 420), on('light', to({ alpha: 0 }, 420))),
        },
      },
      halo(300, '#ffe46a', { id: 'light', alpha: 0 }),
      sparks,
    ),
    [expandingScene]: container(
      {
        states: {
          show: [
            sound('scatter-3'),
            par(
              on('column', to({ scaleY: [0.3, 1], alpha: [0, 1] }, 380, 'spring')),
              on('value', to({ scale: [0.2, 1] }, 420, 'spring')),
              flare(700),
              burst(240, 700),
            ),
            wait(700),
            to({ alpha: 0 }, 200),
          ],
        },
      },
      container(
        { id: 'column', size: full },
        sprite('ui/meter-green', { size: full, alpha: 0.94 }),
        halo(300, '#d8ffb0', { alpha: 0.8 }),
        sprite('symbols/green-scatter', { size: [138, 138], y: -40 }),
        glowingFrame('#b8ff8a'),
      ),
      text('', 'shout', { id: 'value', y: 74, size: [146, 80], fontSize: 60 }),
      flash('#b8ff8a'),
      sparks,
    ),
    [trail]: container(
      {
        states: Object.fromEntries(
          Object.entries(tints).map(([state, tint]) => [
            state,
            par(on('tail', to({ tint }), to({ scale: [0.5, 1] }, 200)), burst(46, 560)),
          ]),
        ),
      },
      halo(170, '#ffffff', { id: 'tail', blend: 'add' }),
      halo(70, '#ffffff'),
      sprite('fx/glint', { size: [110, 110] }),
      sparks,
      text('', 'shout', { id: 'value', size: [230, 70], fontSize: 52 }),
    ),
  },
});
