import { clip, container, forever, full, type SourceNode, sprite, to, wait } from '../../engine/scenes/source.ts';
import { type Look, whileWaiting, withAnticipatorLayers } from '../../machine/look/parts.ts';
import { barnScene, dustScene, sunScene } from './machine.ts';

/** Ears of wheat that the wind blows over the reel. */
const ear = (i: number): SourceNode =>
  sprite('299/ear', {
    at: 'bottom',
    x: (i - 2) * 30,
    y: 24 - (i % 2) * 18,
    pivot: 'bottom',
    scale: 0.9,
    states: { sway: [wait(i * 90), forever(to({ angle: 12 }, 260, 'linear'), to({ angle: -9 }, 320, 'linear'))] },
    state: 'sway',
  });

const ground = (tint: string, picture: string): SourceNode =>
  container(
    { size: full, alpha: 0, states: whileWaiting },
    sprite('fx/halo', { size: ['230%', '130%'], tint }),
    sprite(picture, {
      size: [120, 120],
      alpha: 0.9,
      states: { turn: forever(to({ scale: 1.25, y: -16 }, 320), to({ scale: 1, y: 16 }, 320, 'in')) },
      state: 'turn',
    }),
  );

export const look: Look = () => ({
  around: { inside: withAnticipatorLayers },
  scenes: {
    [dustScene]: container(
      { size: full, alpha: 0, states: whileWaiting },
      clip({ size: full }, [0, 1, 2, 3, 4].map(ear)),
      sprite('ui/reel-light', { size: full, margin: -4, tint: '#ffe27a' }),
    ),
    [sunScene]: ground('#ffd04a', '299/sun'),
    [barnScene]: ground('#ff7a4a', '299/crate'),
  },
});
