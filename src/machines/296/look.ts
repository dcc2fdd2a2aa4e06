import {
  apart,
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
  wait,
} from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import { type Look, whileWaiting, withAnticipatorLayers } from '../../machine/look/parts.ts';
import { burstScene } from './impacts.ts';
import { backScene, frontScene } from './machine.ts';

/** One after the other they rush down a reel. */
const falling = (i: number): SourceNode =>
  sprite('296/streak', {
    id: `falling_${i}`,
    at: 'top',
    x: [-38, 30, -6, 44][i]!,
    y: -200,
    scale: [0.9, 0.6, 0.75, 0.5][i]!,
    states: { fall: [wait(i * 170), forever(to({ y: [0, 760] }, 620, 'in'))] },
    state: 'fall',
  });

const front = container(
  { size: full, alpha: 0, states: whileWaiting },
  clip({ size: full }, [0, 1, 2, 3].map(falling)),
  sprite('ui/reel-light', { size: full, margin: -4, tint: '#ff9a5a' }),
);

const back = sprite('fx/halo', {
  size: ['210%', '130%'],
  tint: '#ff4a2a',
  blend: 'add',
  alpha: 0,
  states: { show: [to({ alpha: 0.9 }, 180), forever(to({ alpha: 0.5 }, 200), to({ alpha: 0.9 }, 200))], default: to({ alpha: 0 }, 200) },
});

/** A meteor comes down behind the words and shakes them. */
const impact = container(
  {
    id: 'bonus_respins',
    hidden: true,
    size: [620, 150],
    states: {
      show: [
        to({ visible: true, alpha: 1 }),
        par(on('words', to({ alpha: 0 })), on('rock', to({ x: [420, 0], y: [-420, 0], scale: [0.4, 1], alpha: 1 }, 380, 'in'))),
        sound('scatter-3'),
        par(
          flare(700),
          burst(260, 620),
          on('rock', to({ alpha: 0.35, scale: 1.5 }, 400)),
          on('words', to({ alpha: 1, scale: [2.2, 1] }, 420, 'spring')),
        ),
        on('words', apart(60, to({ angle: 3 }, 60), to({ angle: -3 }, 60), to({ angle: 0 }, 60))),
        wait(500),
        to({ alpha: 0 }, 240),
      ],
      hide: to({ visible: false }),
    },
  },
  sprite('296/streak', { id: 'rock', scale: 1.6, alpha: 0 }),
  flash('#ffb05a'),
  sparks,
  container(
    { id: 'words', alpha: 0 },
    halo(420, '#ff5a2a', { size: [760, 260] }),
    text('machine_impact', 'shout', { y: -26, size: [600, 100], fontSize: 92 }),
    text('machine_impact_hint', 'title', { y: 44, size: [600, 36], fontSize: 28 }),
  ),
);

export const look: Look = () => ({
  around: { reels: impact, inside: withAnticipatorLayers },
  scenes: {
    [frontScene]: front,
    [backScene]: back,
    [burstScene]: container(
      { states: { show: par(on('shards', to({ scale: [0.5, 1.3], alpha: [1, 0], angle: [0, 40] }, 320)), flare(280), burst(100, 360)) } },
      sprite('296/shards', { id: 'shards', size: [140, 140] }),
      flash('#ff9a5a'),
      sparks,
    ),
  },
});
