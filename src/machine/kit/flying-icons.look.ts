import { container, forever, repeat, type SourceNode, sprite, to } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';

/** What flies in place of an icon. */
export const flyingIcon = (picture: string, light = '#ffe46a'): SourceNode =>
  container(
    { states: { turn: forever(to({ scaleX: -1 }, 150, 'linear'), to({ scaleX: 1 }, 150, 'linear')) } },
    halo(130, light),
    sprite(picture, { size: [92, 92] }),
  );

export const trail = (tint = '#ffe46a'): SourceNode =>
  container(
    {},
    halo(80, tint, { blend: 'add' }),
    sprite('fx/glint', { size: [64, 64], states: { blink: repeat(4, to({ scale: 0.4 }, 80), to({ scale: 1 }, 80)) }, state: 'blink' }),
  );
