import { type Child, container, full, on, par, sound, type SourceNode, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { rowLights } from '../../machine/kit/held-rows.look.ts';
import { jackpotScene } from '../../machine/kit/jackpots.look.ts';
import { tiersOf } from '../../machine/kit/jackpots.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import { cellsOf, likeSymbol, type Look, onlyWithRoom, plaque, widget, widgetAmount, widgetCaption } from '../../machine/look/parts.ts';
import { total, wonFreeSpins } from '../../machine/look/popups.ts';
import { endScene, payScene, shellScene } from './coin-grab.ts';
import { trail } from './fast-cash.ts';

const jump = [to({ scale: [1, 1.1] }, 120), to({ scale: 1 }, 260, 'spring')];

/** The worth of a shell, and below it what all that are held have come to. */
const snailTrail = (theme: string): SourceNode =>
  widget(
    trail,
    theme,
    `symbols/${theme}-1`,
    { states: { crawl: [to({ x: [0, 7] }, 260), to({ x: 0 }, 340)], pay: [sound('win-2'), jump] } },
    widgetCaption('machine_shell'),
    widgetAmount({ id: 'txt_shellWorth', y: 10, size: [86, 42], fontSize: 34 }),
    container(
      {
        id: 'win_amount',
        at: 'bottom',
        y: 20,
        size: [156, 34],
        hidden: true,
        ...onlyWithRoom,
        states: { default: to({ visible: false }), play: [to({ visible: true }), jump] },
      },
      sprite('ui/inset', { size: full }),
      text('', 'amount', { id: 'txt_winAmount', size: full, margin: [8, 1, 8, 1], fontSize: 27 }),
    ),
  );

/** Those that are left stand at both ends, and a new shell makes them burst. */
const counter = (side: 'left' | 'right'): Child => {
  const x = side === 'left' ? 14 : -14;
  return container(
    { at: side, x, size: [60, 48] },
    container({ id: `explosion_${side}`, states: { show: par(flare(420), burst(70)) } }, flash(), sparks),
    text('', 'amount', { id: `respin_counter${side === 'left' ? 'Left' : 'Right'}`, size: full, fontSize: 38 }),
  );
};

/** A shell that was held turns to gold. */
const goldenShell = (theme: string, cell: string): SourceNode =>
  container(
    {
      id: `shell_${cell}`,
      ...likeSymbol,
      alpha: 0,
      states: {
        default: par(to({ alpha: [0, 1] }, 140), to({ scale: [1.4, 1] }, 300, 'spring')),
        static: to({ alpha: 1, scale: 1 }),
        win: [sound('coin'), to({ scale: 1.2 }, 130), to({ scale: 1, tint: '#9a8a70' }, 170)],
      },
    },
    sprite('ui/panel-gold', { size: full, margin: 2 }),
    sprite(`symbols/${theme}-shell`),
  );

const lightning = (id: string, size: number): SourceNode =>
  container(
    {
      id,
      size: [10, 10],
      states: {
        default: on('render', to({ alpha: 0 })),
        show: on('render', par(to({ alpha: [1, 0] }, 300), to({ scale: [0.5, 1.2] }, 300))),
      },
    },
    container(
      { id: 'render', alpha: 0 },
      halo(size, '#fff2b0', { blend: 'add' }),
      sprite('fx/glint', { size: [size * 0.7, size * 0.7], blend: 'add' }),
    ),
  );

export const look: Look = (theme, machine) => {
  const tiers = Object.keys(tiersOf(machine));
  return {
    around: {
      left: snailTrail(theme),
      reels: [
        rowLights(machine),
        plaque(
          'respins',
          400,
          'ui/meter-green',
          container(
            { id: 'respin', size: full, states: { rs_many: jump } },
            text('machine_respins', 'label', { size: [190, 38], fontSize: 30 }),
          ),
          counter('left'),
          counter('right'),
        ),
      ],
    },
    scenes: {
      [shellScene]: container(
        { states: { show: [sound('scatter-3'), on('banner', par(to({ alpha: [0, 1] }, 160), to({ scale: [0.4, 1] }, 320, 'spring')))] } },
        cellsOf(machine, (cell) => goldenShell(theme, cell)),
        lightning('lighting_anim_mid', 260),
        lightning('lighting_anim_big', 420),
        container(
          { id: 'banner', at: 'bottom', y: 46, size: [340, 48], alpha: 0, upright: { y: 35, size: [340, 37] } },
          sprite('ui/meter-red', { size: full }),
          text('machine_each_shell', 'label', { at: 'left', x: 20, size: [130, 36], fontSize: 24 }),
          text('', 'amount', { id: 'txt_fastCash', at: 'right', x: -18, size: [120, 40], fontSize: 32 }),
        ),
      ),
      [payScene]: container(
        { states: { show: [sound('coins', 0.6), to({ scale: [0.3, 1.1] }, 200, 'spring'), wait(60)] } },
        halo(200, '#ffa030', { alpha: 1 }),
        text('', 'shout', { id: 'value', size: [190, 70], fontSize: 54 }),
      ),
      [endScene]: total(theme, 'machine_coin_grab', `${theme}-shell`),
      'slot/popups/freespins/start@.object': wonFreeSpins(
        theme,
        'machine_congratulations',
        'machine_free_spins',
        text('', 'body', { id: 'repeat_win', at: 'bottom', y: -30, size: ['100%', 30], fontSize: 23 }),
      ),
      ...Object.fromEntries(tiers.map((tier) => [`slot/popups/jackpotWin/freespins/${tier}.object`, jackpotScene(tier, tiers)])),
    },
  };
};
