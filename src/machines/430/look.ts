import {
  button,
  container,
  forever,
  full,
  looks,
  on,
  par,
  row,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  wait,
} from '../../engine/scenes/source.ts';
import { captionButton } from '../../framework/look/buttons.ts';
import { halo } from '../../framework/look/parts.ts';
import { lightBehind, pickScene, placeInTriangle } from '../../machine/kit/pick-bonus.look.ts';
import { type Look, pictureOfIcon } from '../../machine/look/parts.ts';
import { wonFreeSpins } from '../../machine/look/popups.ts';
import { worldStage } from '../../machine/look/world.ts';
import type { Machine } from '../../machine/machine.ts';
import { gameCraze, scene, spinsByMode } from './fan-choice.ts';
import { flipsIn } from './flips.ts';

const craze = (x: number, y: number, upright = { x, y }): SourceNode =>
  container(
    {
      id: gameCraze,
      x,
      y,
      upright,
      size: [210, 76],
      hidden: true,
      states: { show: [to({ visible: true }), to({ scale: [0, 1], angle: [-30, -8] }, 520, 'spring')] },
    },
    sprite('ui/panel-pink', { size: full }),
    text('machine_game_craze', 'title', { size: full, margin: 10, fontSize: 32 }),
  );

/** Front, arrow, back. */
const flipsOf = (machine: Machine, mode: number): SourceNode =>
  row(
    { y: 20, gap: 4, size: ['own', 84], scale: [1.15, 1.05, 0.84][mode]! },
    Object.entries(flipsIn(mode)).map(([front, back]) =>
      container(
        { size: [106, 84] },
        sprite(`symbols/${pictureOfIcon(machine, Number(front))}`, { x: -28, y: -8, size: [54, 54], alpha: 0.9 }),
        sprite(`symbols/${pictureOfIcon(machine, back)}`, { x: 22, y: 4, size: [64, 64] }),
      ),
    ),
  );

const opens = [
  sound('win-3'),
  par(on('light', to({ alpha: 1 }, 240)), on('fan', to({ scaleX: -1 }, 160, 'in'), to({ scaleX: 1 }, 160, 'out')), [
    to({ scale: 1.12 }, 300, 'spring'),
    to({ scale: 1.06 }, 200),
  ]),
  wait(400),
];
const closes = to({ alpha: 0.25, scale: 0.82 }, 300);

/** Behind each may lie any of the modes: the server says which. */
const fan = (theme: string, machine: Machine, place: number): SourceNode =>
  button(
    `item_${place}`,
    {
      size: [300, 390],
      ...placeInTriangle(place, spinsByMode.length, 324, 410),
      states: Object.fromEntries(
        spinsByMode.flatMap((_, mode) => [
          [`win${mode}`, opens],
          [`hide${mode}`, closes],
        ]),
      ),
    },
    lightBehind(780, '#fff6b8'),
    sprite(`${theme}/panel`, { size: full }),
    halo(280, '#fff6c0', { y: -84, alpha: 0.6 }),
    sprite(`${theme}/fan`, {
      id: 'fan',
      y: -92,
      size: [176, 176],
      states: { flutter: [wait(place * 220), forever(to({ angle: -7 }, 380, 'linear'), to({ angle: 7 }, 380, 'linear'))] },
      state: 'flutter',
    }),
    looks(
      { id: 'offer', state: `mode${place}` },
      Object.fromEntries(spinsByMode.map((_, mode) => [`mode${mode}`, flipsOf(machine, mode)])),
    ),
    text('', 'shout', { id: 'txt_freeSpins', at: 'bottom', y: -44, size: [240, 74], fontSize: 66 }),
    text('machine_free_spins', 'title', { at: 'bottom', y: -16, size: [260, 30], fontSize: 24 }),
  );

export const look: Look = (theme, machine) => ({
  scenes: {
    [scene]: pickScene(
      'machine_choose',
      worldStage(theme, '#e0b0b8', '#ffd0a0'),
      spinsByMode.map((_, place) => fan(theme, machine, place)),
      craze(440, -190, { x: 236, y: -236 }),
      captionButton('btn_start', 'machine_start', {
        y: 258,
        size: [280, 84],
        hidden: true,
        upright: { y: 562 },
        states: { intro: [to({ visible: true }), to({ scale: [0, 1] }, 360, 'spring')] },
      }),
    ),
    'slot/popups/freespins/start@.object': wonFreeSpins(theme, 'machine_congratulations', 'machine_free_spins', craze(200, -150)),
    'slot/popups/freespins/retrigger.object': wonFreeSpins(theme, 'machine_more', 'machine_more_free_spins', craze(200, -150)),
  },
});
