import { type Child, container, full, looks, par, sound, type SourceNode, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { burst, flare, flash, glowingFrame, sparks } from '../../machine/look/light.ts';
import type { Look } from '../../machine/look/parts.ts';
import { hint, line, mainButton, pair, present, total, wonFreeSpins } from '../../machine/look/popups.ts';
import { endSceneOf, jarScene } from './coin-grab.ts';
import { boards } from './engines.ts';
import { stackScene } from './machine.ts';
import { coinGrabScene, freeSpinsScene, moneyCaseScene } from './multi-popup.ts';

/** How many tall trees each spin of the series brings. */
const wildCount: Child = looks(
  { id: 'wild_count', at: 'bottom', y: -30, size: ['100%', 30] },
  Object.fromEntries([1, 2].map((count) => [`win_${count}`, text(`machine_trees_${count}`, 'body', { size: full, fontSize: 22 })])),
);

const stack: SourceNode = container(
  {
    alpha: 0,
    states: {
      static: to({ alpha: 1 }),
      default: to({ alpha: 0 }),
      ...Object.fromEntries(
        [1, 2, 3, 4, 5].map((width) => [
          `4x${width}`,
          [par(to({ scale: [1.08, 1] }, 320, 'spring'), flare(700), burst(280, 700)), wait(350)],
        ]),
      ),
    },
  },
  glowingFrame('#e8ff9a'),
  flash('#d8ff7a'),
  sparks,
);

const moneyCase: SourceNode = container(
  {},
  container(
    {
      id: 'shadow',
      size: full,
      alpha: 0,
      states: { default: to({ alpha: 0 }, 200), show: to({ alpha: 1 }, 260), start: to({ alpha: 0.75 }, 200) },
    },
    halo(1500, '#1c0818', { alpha: 1 }),
    rays(900, '#ffe46a', { alpha: 0.6 }),
  ),
  container(
    {
      id: 'case',
      alpha: 0,
      states: {
        default: to({ alpha: 0 }),
        show: [
          sound('win-3'),
          par(to({ alpha: [0, 1] }, 140), to({ scale: [0.3, 1], angle: [-12, 0] }, 460, 'spring'), flare(600), burst(320)),
        ],
        hide: par(to({ scale: 1.5 }, 260, 'in'), to({ alpha: 0 }, 260, 'in')),
      },
    },
    flash(),
    sprite('symbols/suitcase', { scale: 2.4, y: -20 }),
    text('machine_money_case', 'shout', { y: 190, size: [640, 96], fontSize: 74 }),
    sparks,
  ),
);

export const look: Look = (theme) => ({
  scenes: {
    ...Object.fromEntries(
      boards.map((field, i) => [endSceneOf(field), total(theme, 'machine_coin_grab', i ? `${theme}-2` : `${theme}-1`)]),
    ),
    [jarScene]: container(
      { states: { show: to({ alpha: 1 }) } },
      halo(360, '#ffe46a', { alpha: 0.8 }),
      sprite('ui/panel-gold', { size: full, margin: 4 }),
      sprite(`symbols/${theme}-4`, { scale: 1.7 }),
      text('', 'shout', { id: 'value', at: 'bottom', y: -10, size: ['92%', 70], fontSize: 60 }),
    ),
    [moneyCaseScene]: moneyCase,
    [coinGrabScene]: present(
      theme,
      'machine_coin_grab',
      mainButton('btn_backToGame', {}, 'machine_start'),
      pair('coin', { y: -60 }),
      sprite(`symbols/${theme}-4`, { scale: 1.5, y: -64 }),
      line('machine_coins_stay', { at: 'bottom', y: -66, fontSize: 40 }),
      hint('machine_coin_grab_rule'),
    ),
    [freeSpinsScene]: wonFreeSpins(theme, 'machine_congratulations', 'machine_free_spins', wildCount),
    [stackScene]: stack,
  },
});
