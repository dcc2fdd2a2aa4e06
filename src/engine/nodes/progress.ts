/*
 * Shows a picture only as far as a value from 0 to 1 reaches from one edge. The setter clamps the
 * value and asks for a repaint, and `paint` turns value and direction into shares of the box.
 */
import { clamp } from '../../runtime/numbers.ts';
import type { Brush } from '../render/quads.ts';
import type { Picture } from '../render/texture.ts';
import { choice, registerProperties } from './properties.ts';
import { SpriteNode } from './sprite.ts';
import type { Direction } from './values.ts';

/** A picture that grows with a value from 0 to 1. */
export class ProgressNode extends SpriteNode {
  toward: Direction = 'right';
  #value = 0;

  get value(): number {
    return this.#value;
  }
  set value(value: number) {
    this.#value = clamp(value, 0, 1);
    this.repaint();
  }

  override paint(brush: Brush): void {
    if (!this.shown || this.value === 0) return;
    const isUpright = this.toward === 'up' || this.toward === 'down';
    const [wide, high] = isUpright ? [1, this.value] : [this.value, 1];
    // The start moves so that the far edge stays put: at 0.25 towards 'up', `top` is 0.75 and the
    // lowest quarter shows.
    const left = this.toward === 'left' ? 1 - wide : 0;
    const top = this.toward === 'up' ? 1 - high : 0;
    const { width, height } = this;
    // A sliced picture is squeezed whole into the smaller box, while any other is cropped and
    // keeps its proportions.
    if (this.shown.slice) brush.stretched(this.shown, left * width, top * height, wide * width, high * height);
    else brush.stretched(cut(this.shown, left, top, wide, high), 0, 0, width, height);
  }
}

/** A part of a picture, in the place where it lies in the whole one. All lengths are shares. */
function cut(picture: Picture, left: number, top: number, wide: number, high: number): Picture {
  const { at, offset = [0, 0], scale } = picture;
  const [x, y] = [left * at[2], top * at[3]];
  return {
    ...picture,
    at: [at[0] + x, at[1] + y, wide * at[2], high * at[3]],
    offset: [offset[0] + x / scale, offset[1] + y / scale],
  };
}

// Files and scripts give a direction by its place here, 2 for 'up', so the order must stay.
registerProperties(ProgressNode, { Value: ['FLOAT', 'value'], Direction: choice('toward', ['right', 'left', 'up', 'down']) });
