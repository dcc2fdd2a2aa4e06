import {
  button,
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
import { halo } from '../../framework/look/parts.ts';
import { lightBehind, pickScene, placeInTriangle } from '../../machine/kit/pick-bonus.look.ts';
import type { Look } from '../../machine/look/parts.ts';
import { worldStage } from '../../machine/look/world.ts';
import { coreScenes } from '../../machine/presentation.ts';
import { boxCount, scene } from './boxes.ts';

const uncover = par(
  on('lid', par(to({ y: -170, x: 60, angle: 40 }, 380), to({ alpha: 0 }, 380, 'in'))),
  on('question', to({ alpha: 0 }, 120)),
  on('value', to({ alpha: 1 }), to({ scale: [0, 1] }, 320, 'spring')),
);
const multiplier = on('multiplier', to({ alpha: 1 }), to({ scale: [0, 1] }, 300, 'spring'));

/** A crate with a lid. `open`: a mouse jumps up behind it; `multiply`: the amount takes its multiplier in. */
const crate = (theme: string, box: number): SourceNode =>
  button(
    `item_${box}`,
    {
      size: [270, 310],
      ...placeInTriangle(box, boxCount, 320, 340),
      states: {
        open: [
          sound('reel-stop-3'),
          par(on('mouse', to({ alpha: 1, y: [40, -118] }, 380, 'spring')), uncover, on('light', to({ alpha: 1 }, 300))),
          wait(300),
          multiplier,
          wait(500),
        ],
        multiply: [
          sound('coins'),
          par(
            on('multiplier', par(to({ y: 0, scale: 0.4 }, 260, 'in'), to({ alpha: 0 }, 260, 'in'))),
            on('value', [wait(200), to({ scale: 1.5 }, 160), to({ scale: 1.15 }, 260, 'spring')]),
          ),
          wait(800),
        ],
        left: [par(uncover, multiplier, to({ alpha: 0.75, scale: 0.82 }, 300)), wait(900)],
      },
    },
    lightBehind(640, '#fff6b8'),
    halo(300, '#ffe46a', { alpha: 0.4 }),
    sprite(`${theme}/mouse`, { id: 'mouse', size: [170, 170], alpha: 0 }),
    sprite(`${theme}/crate`, { size: [250, 250] }),
    sprite(`${theme}/lid`, {
      id: 'lid',
      size: [250, 250],
      states: { rattle: [wait(box * 300), forever(repeat(3, to({ y: -9, angle: -3 }, 70), to({ y: 0, angle: 0 }, 70)), wait(1700))] },
      state: 'rattle',
    }),
    text('?', 'shout', { id: 'question', y: 38, size: [120, 120], fontSize: 104 }),
    text('', 'amount', { id: 'value', alpha: 0, y: 34, size: [250, 84], fontSize: 62 }),
    text('', 'shout', { id: 'multiplier', alpha: 0, y: 118, size: [150, 84], fontSize: 70 }),
  );

/** On a reel that makes the player wait, somebody looks over its upper edge. */
const lookout = (theme: string): SourceNode =>
  container(
    {
      alpha: 0,
      states: {
        show: [to({ alpha: 1 }, 160), on('mouse', to({ y: [30, -46] }, 300, 'spring'))],
        default: to({ alpha: 0 }, 160),
      },
    },
    sprite(`${theme}/peeking`, {
      id: 'mouse',
      at: 'top',
      size: [104, 104],
    }),
    sprite('ui/reel-light', { size: full, states: { glow: forever(to({ alpha: 0.6 }, 220), to({ alpha: 1 }, 220)) }, state: 'glow' }),
  );

export const look: Look = (theme) => ({
  scenes: {
    [scene]: pickScene(
      'machine_pick_one',
      worldStage(theme, '#b0a8d8', '#ffe8a0'),
      Array.from({ length: boxCount }, (_, box) => crate(theme, box)),
    ),
    [coreScenes.anticipator]: lookout(theme),
  },
});
