import { container, forever, full, looks, on, par, row, sound, type SourceNode, sprite, text, to } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import { likeSymbol, type Look, plaque, question, spark, spinsWord, widget, widgetCaption } from '../../machine/look/parts.ts';
import { amountBehind, moreFreeSpins, spinsBelow, total, wonFreeSpins } from '../../machine/look/popups.ts';
import { range } from '../../runtime/numbers.ts';
import { coinScene, flyScene } from './fly-icons.ts';
import { tooltipScene } from './info-button.ts';
import { coinsNeeded, names, type Tier } from './jackpot-view.ts';

const colours: Readonly<Record<Tier, string>> = { minor: 'blue', major: 'purple', grand: 'red' };

/** On the frame below its plate, and of its colour: a place for each coin that the jackpot needs. */
const coins = (tier: Tier, i: number): SourceNode => {
  const places = range(coinsNeeded[tier]);
  const filled = (count: number) =>
    row(
      { size: ['own', 24], gap: 2 },
      places.map((i) => sprite('ui/coin', { size: [24, 24], ...(i >= count && { brightness: 0.3 }) })),
    );
  return container(
    { at: 'top', x: (i - 1) * 212, y: -31, size: [152, 32] },
    sprite(`ui/meter-${colours[tier]}`, { size: full }),
    looks(
      { id: `${tier}_jackpot_coins`, size: full },
      Object.fromEntries([...places, places.length].map((count) => [`${count}_coins`, filled(count)])),
    ),
  );
};

const counter = (n: 0 | 1): SourceNode =>
  row(
    { size: ['own', 40], gap: 12, ...(n ? { gone: true, upright: { gone: false } } : { gone: false, upright: { gone: true } }) },
    text('', 'amount', { id: `fs_counter_${n}`, size: [44, 40], fontSize: 34 }),
    spinsWord({ id: `txt_counter_${n}`, size: [156, 36] }),
  );

export const look: Look = (theme) => ({
  around: {
    isOnTopEdge: true,
    left: widget(
      'tipJar',
      theme,
      `${theme}/jar`,
      { size: [168, 112], upright: { size: [168, 104] } },
      widgetCaption('machine_tips'),
      container({ id: 'pin_flyIcon', at: 'top left', x: 10, y: 12, size: [64, 64], narrow: { at: 'middle', x: 0, y: 0 } }),
      text('', 'amount', { id: 'txt_win_metter', at: 'bottom', y: -12, size: [144, 34], fontSize: 28, narrow: { y: 0, size: [100, 30] } }),
      container(
        {
          id: 'splash_after_fly',
          at: 'left',
          x: 42,
          y: -12,
          size: [0, 0],
          states: { default: on('flash', to({ alpha: 0 })), show: [sound('coin'), par(flare(420), burst(90))] },
        },
        halo(180, '#ffe46a', { id: 'flash', alpha: 0, blend: 'add' }),
        sparks,
      ),
    ),
    right: question('btn_info', theme, `${theme}/bell`, {
      up: to({ tint: '#ffffff' }, 160),
      disable: to({ tint: '#8a84a0' }, 160),
    }),
    reels: [names.map(coins), container({ id: 'holder_feature' }), plaque('freeSpinsCounter', 300, 'ui/meter-red', counter(0), counter(1))],
  },
  scenes: {
    [tooltipScene]: container(
      {
        size: [430, 150],
        states: { show: to({ alpha: [0, 1], scale: [0.8, 1] }, 220, 'spring'), hide: to({ alpha: 0 }, 160, 'in') },
      },
      container(
        { size: [430, 150], x: -190, y: 130, upright: { x: -60, y: -130 } },
        sprite('ui/panel-purple', { size: full }),
        text('machine_tips_tooltip', 'body', { size: full, margin: [24, 16, 24, 20], wrap: true, fontSize: 24 }),
      ),
    ),
    [coinScene]: spark('#ffe46a', sprite('ui/coin', { size: [64, 64] })),
    [flyScene]: container(
      {
        states: {
          default: to({ scale: 1, alpha: 1 }),
          anim: par(flare(420), burst(80), [to({ scale: 1.25 }, 160), to({ scale: 1 }, 260, 'spring')]),
          fly: par(to({ scale: [1.2, 0.6] }, 500), forever(to({ angle: 12 }, 90), to({ angle: -12 }, 90))),
        },
      },
      flash(),
      container(likeSymbol, sprite(`symbols/${theme}-tip`)),
      sparks,
    ),
    'slot/popups/freespins/start@.object': wonFreeSpins(
      theme,
      'machine_congratulations',
      'machine_free_spins',
      amountBehind('machine_tips', 'txt_multiplier', { at: 'bottom', y: -26 }),
    ),
    'slot/popups/freespins/retrigger.object': moreFreeSpins(theme),
    'slot/popups/freespins/win@.object': total(theme, 'machine_well_done', `${theme}-1`, spinsBelow('txt_freeSpins')),
  },
});
