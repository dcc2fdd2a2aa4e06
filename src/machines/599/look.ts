import {
  button,
  clip,
  container,
  forever,
  full,
  on,
  par,
  repeat,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  wait,
} from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { arriving } from '../../framework/look/popups.ts';
import { choiceCard, pickScene } from '../../machine/kit/pick-bonus.look.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import { goldTag, greysOut, type Look, small, spark } from '../../machine/look/parts.ts';
import { mainButton, ribbon } from '../../machine/look/popups.ts';
import { festiveStage } from '../../machine/look/world.ts';
import { days } from './machine.ts';
import { gateNode, gates, mapButton, mapScene, streamerScene } from './progress-map.ts';

/** A streamer hangs in the wind. */
const waving = {
  states: { wave: forever(to({ angle: 5, scaleX: 0.96 }, 700), to({ angle: -5, scaleX: 1.04 }, 800)) },
  state: 'wave',
} as const;

const openMapButton = (theme: string): SourceNode =>
  button(
    mapButton,
    {
      size: [168, 132],
      narrow: small,
      upright: { size: [236, 112] },
      states: [greysOut('#a8a0b8'), { grow: [sound('coin'), par(on('carp', to({ scale: [1.3, 1] }, 320, 'spring')), flare(360))] }],
    },
    sprite(`${theme}/panel`, { size: full }),
    flash('#8ad8ff'),
    container(
      { id: 'carp', y: -32, size: [90, 74], narrow: { y: -26, scale: 0.7 }, upright: { x: -62, y: 0, scale: 1 } },
      sprite(`${theme}/carp`, { size: [100, 78], ...waving }),
    ),
    text('', 'amount', {
      id: 'value',
      y: 12,
      size: [140, 30],
      fontSize: 27,
      narrow: { y: 3, scale: 0.86 },
      upright: { x: 48, y: -20, scale: 1.1 },
    }),
    goldTag('machine_river', { upright: { x: 48, y: -14, size: [122, 36] } }),
  );

/** From its middle to either bank, where the river bends on an upright screen. */
const bends = [150, 250, 78, 205, 18, 122, -120, -35];
/** In bends from the lower left to the upper right; upright, from the bottom up. */
const gatePlace = (gate: number) => {
  const way = gate / (gates.length - 1);
  return {
    x: -400 + 840 * way,
    y: 66 - 150 * way + (gate % 2 ? -62 : 40), // the carp rests below it, still within the frame
    upright: { x: bends[gate]!, y: 310 - 640 * way, scale: 0.92 },
  };
};

const prizeIn = (theme: string, gate: number): SourceNode => {
  const prize = gates[gate]!;
  if ('bonus' in prize) return sprite(`${theme}/kite`, { y: -10, size: [70, 70] });
  if ('bets' in prize)
    return container(
      {},
      sprite('ui/coins-2', { y: -18, size: [78, 56] }),
      text('', 'label', { id: 'worth', y: 16, size: [84, 34], fontSize: 30 }),
    );
  return container(
    {},
    prize.mode > 0 && sprite(`${theme}/carp`, { y: -30, size: [64, 50] }),
    text('', 'shout', { id: 'worth', y: -8, size: [80, 60], fontSize: 54 }),
    text('machine_free_spins', 'label', { y: 24, size: [92, 22], fontSize: 18 }),
  );
};

const gate = (theme: string, i: number): SourceNode =>
  container(
    {
      id: gateNode(i),
      size: [132, 132],
      ...gatePlace(i),
      states: {
        passed: [on('prize', to({ alpha: 0.25 })), on('posts', to({ tint: '#8a8494' }))],
        next: [
          on('prize', to({ alpha: 1 })),
          on('posts', to({ tint: '#ffffff' })),
          forever(to({ scale: 1.08 }, 500), to({ scale: 1 }, 500)),
        ],
        ahead: [on('prize', to({ alpha: 1 })), on('posts', to({ tint: '#ffffff' }))],
        open: [
          sound('win-3'),
          par(on('prize', repeat(2, to({ scale: 1.5 }, 160), to({ scale: 1 }, 180))), flare(900), burst(140, 900)),
          wait(500),
        ],
      },
    },
    sprite(`${theme}/gate`, { id: 'posts', size: [132, 132] }),
    flash(),
    container({ id: 'prize', y: 20 }, prizeIn(theme, i)),
    container({ id: 'below', y: 97, size: [0, 0] }),
    sparks,
  );

const map = (theme: string): SourceNode =>
  container(
    { size: [1160, 540], fit: 0.95, upright: { size: [680, 940] }, states: arriving('ribbon', 'content') },
    sprite(`${theme}/popup`, { size: full }),
    container(
      { id: 'content', margin: [22, 40, 22, 22] },
      clip(
        { size: full },
        sprite(`${theme}/river`, { size: full, upright: { gone: true } }),
        sprite(`${theme}/river`, { size: [1000, 680], angle: -90, gone: true, upright: { gone: false } }),
      ),
      container({ id: 'spring', size: [60, 60], x: -500, y: 190, upright: { x: 230, y: 430 } }),
      gates.map((_, i) => gate(theme, i)),
      container(
        { id: 'carp', size: [104, 82] },
        halo(150, '#ffffff', { alpha: 0.6 }),
        sprite(`${theme}/carp`, { size: [116, 90], ...waving }),
      ),
    ),
    ribbon('machine_river_title'),
    mainButton('btn_backToGame', { y: 42 }, 'machine_river_back'),
  );

const lights = ['#a8e4ff', '#ffd08a'] as const;

export const look: Look = (theme) => ({
  around: {
    left: openMapButton(theme),
    lights: { freeSpins_1: ['#e8605a', '#ff8a10'] },
  },
  scenes: {
    [mapScene]: map(theme),
    [streamerScene]: spark('#8ad8ff', sprite(`${theme}/streamer`, { size: [90, 90] })),
    'slot/bonus/scatterMiniGame.object': pickScene(
      'machine_choose',
      festiveStage(theme),
      container(
        { upright: { scale: 1.44 } },
        days.map(({ mode }, item) =>
          choiceCard(
            theme,
            { item, count: days.length, caption: `machine_day_${item}`, light: lights[item]! },
            rays(200, lights[item]!, { y: 58, alpha: 0.4 }),
            Array.from({ length: mode + 1 }, (_, i) =>
              sprite(`${theme}/carp`, { x: mode ? 100 * i - 50 : 0, y: 56 + 12 * i, size: [112, 88], ...waving }),
            ),
          ),
        ),
      ),
    ),
  },
});
