import {
  column,
  container,
  full,
  looks,
  on,
  par,
  sound,
  type SourceNode,
  sprite,
  type Step,
  text,
  to,
  wait,
} from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { rowLights } from '../../machine/kit/held-rows.look.ts';
import { multiplierScene } from '../../machine/kit/super-stacks.ts';
import { burst, flare, flash, glowingFrame, sparks } from '../../machine/look/light.ts';
import { cellsOf, likeSymbol, type Look, small } from '../../machine/look/parts.ts';
import { hint, line, mainButton, pair, present, spinsBelow, total } from '../../machine/look/popups.ts';
import { speakers } from '../../machine/look/sounds.ts';
import { coinGrabSounds, endScene, startScene } from './coin-grab.ts';
import { holder, stackIcons, stackScene, stackSounds } from './super-stack.ts';
import { watermarkScene, zoomScene } from './watermarks.ts';

const empty = container({ size: full });

const plate = (theme: string, ...words: SourceNode[]): SourceNode =>
  container(
    { size: full },
    halo(210, '#ffe46a', { alpha: 0.7 }),
    sprite(`${theme}/panel`, { size: full }),
    column({ size: ['84%', 'own'], gap: 4 }, words),
  );
const caption = (words: string) => text(words, 'caption', { size: ['100%', 20], fontSize: 19 });
const number = (id: string) => text('', 'amount', { id, size: ['100%', 42], fontSize: 38 });

/** Servers may play more lines and reels than ours. */
const sizes = [3, 4, 5].flatMap((height) => [1, 2, 3, 4, 5, 6].map((width) => `${height}x${width}`));
const eachSize = (step: Step, prefix = '') => Object.fromEntries(sizes.map((size) => [prefix + size, step]));

/** The light that a symbol on whole reels stands in. */
const stack = container(
  {},
  container(
    {
      id: 'icon',
      alpha: 0,
      states: {
        default: to({ alpha: 0 }),
        ...eachSize([par(to({ scale: [1.15, 1], alpha: [0, 1] }, 380, 'spring'), flare(800), burst(300, 800)), wait(500)]),
      },
    },
    glowingFrame(),
    flash(),
    sparks,
  ),
);
const stackMultiplier = container(
  {},
  container(
    {
      id: 'multiplier',
      alpha: 0,
      states: {
        default: to({ alpha: 0 }),
        ...eachSize([wait(350), sound('scatter-3'), to({ alpha: 1 }), to({ scale: [2.6, 1], angle: [-25, 0] }, 420, 'spring')], 'show_'),
      },
    },
    container(
      { at: 'bottom', y: 6, size: [128, 128] },
      rays(300, '#ffe46a', { turnMs: 6000 }),
      sprite('ui/burst-red', { size: full }),
      text('', 'shout', { id: 'txt_multiplier', size: [100, 76], fontSize: 62 }),
    ),
  ),
);

/** The coin of a symbol leaps at the player. */
const leapingCoin = (cell: string) =>
  container(
    {
      id: cell,
      ...likeSymbol,
      alpha: 0,
      states: {
        default: to({ scale: 1, alpha: 0, y: 0 }),
        play: [
          par(to({ alpha: [0, 1] }, 120), to({ scale: [0.4, 1.25] }, 360, 'spring'), flare(500), burst(90)),
          wait(900),
          par(to({ scale: 0.3, y: -120 }, 420, 'in'), to({ alpha: 0 }, 420, 'in')),
        ],
      },
    },
    flash(),
    sprite('ui/coin', { size: [104, 104] }),
    text('', 'amount', { id: 'txt_win', y: 26, size: [140, 46], fontSize: 38 }),
    sparks,
  );

export const look: Look = (theme, machine) => ({
  around: {
    left: [
      container(
        { size: [168, 96], narrow: small, upright: { size: [168, 104] } },
        looks(
          { id: 'info_panel', size: full },
          {
            info_0: empty,
            info_1: plate(
              theme,
              number('numm_fs'),
              looks(
                { id: 'free_spin', size: ['100%', 20] },
                { fs_many: caption('machine_free_spins'), fs_one: caption('machine_free_spin') },
              ),
            ),
            info_2: plate(theme, caption('machine_repeat_win'), number('txt_repeatWin')),
          },
        ),
        container(
          {
            id: 'effect_repeatWin',
            states: { show: [sound('win-2'), par(flare(600), burst(170))], default: on('flash', to({ alpha: 0 })) },
          },
          flash(),
          sparks,
        ),
        text('', 'shout', {
          id: 'respin_counterLeft',
          at: 'top',
          y: -92,
          size: ['100%', 84],
          fontSize: 80,
          narrow: { y: -66, scale: 0.7 },
          upright: { gone: true }, // the win box stands there
        }),
      ),
    ],
    right: container(
      { size: [168, 110], narrow: small, upright: { size: [168, 110] } },
      column(
        { size: full },
        text('', 'shout', { id: 'respin_counterRight', size: ['100%', 84], fontSize: 80 }),
        looks(
          { id: 'respin', size: ['100%', 24] },
          { default: empty, rs_many: caption('machine_respins'), rs_one: caption('machine_respin') },
        ),
      ),
    ),
    reels: [
      looks(
        { id: 'reels_bg', size: full },
        {
          reels_bg_0: container({ size: full }),
          reels_bg_1: container({ size: full }, glowingFrame('#ffd860', { margin: -8 })),
          reels_bg_2: container({ size: full }, glowingFrame('#5affb0', { margin: [-8, -8, -8, 16] })),
        },
      ),
      rowLights(machine),
      container({ id: holder }),
      container({ id: 'holder_feature' }),
    ],
  },
  scenes: {
    [startScene]: present(
      theme,
      'machine_coin_grab',
      mainButton('btn_backToGame', {}, 'machine_start'),
      pair('coin', { y: -60 }),
      line('machine_repeat_win', { y: 34, fontSize: 44 }),
      text('', 'amount', { id: 'txt_repeatWin', y: -26, size: [300, 96], fontSize: 84 }),
      line('machine_coins_stay', { at: 'bottom', y: -66, fontSize: 38 }),
      hint('machine_repeat_win_on_coins'),
      speakers({ sound_startCG: 'win-2' }),
    ),
    [endScene]: total(theme, 'machine_coin_grab', 'coin', speakers({ sound_finishCG: 'win-3' })),
    'slot/popups/freespins/win.object': total(theme, 'machine_well_done', `${theme}-1`, spinsBelow('txt_freeSpins')),
    [watermarkScene]: container(likeSymbol, sprite('ui/coin', { at: 'bottom right', size: [54, 54] })),
    [zoomScene]: container({}, cellsOf(machine, leapingCoin), speakers({ sound_zoom: 'coins' })),
    ...Object.fromEntries(stackIcons.map((icon) => [stackScene(icon), stack])),
    [multiplierScene]: stackMultiplier,
    [stackSounds]: speakers({ sound_low: 'line-1', sound_high: 'win-2' }),
    [coinGrabSounds]: speakers({ reels_respin: 'reels-loop', reels_respinFaster: 'speed-up-loop', sound_spinsReset: 'scatter-2' }),
  },
});
