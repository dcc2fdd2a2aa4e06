/*
 * Builds the skeleton of the fire figure, with its bones, its pictures and five animations, and
 * exports it as a scene. `character.ts` plays the animations by name: `cheers` leads into `dances`
 * and `shrinks` into `droops`, while `sways` stands alone. Those that loop end on the values they
 * start with, and each lead-in ends at the foot scale where its loop begins, so nothing jumps.
 */
import { scene } from '../../../engine/scenes/source.ts';
import { skeleton, SkeletonBuilder } from '../../../engine/skeleton/source.ts';

const own = (name: string) => `social-streak-arena/${name}`;
/** 0 at the foot of the flame, 1 at its tip. */
const height = (y: number) => Math.min(1, Math.max(0, (250 - y) / 200));
/**
 * Weights of the two bones for a point of the flame, which add up to 1. At y 150 the height is 0.5
 * and both pull equally; from y 250 down only the foot does, so the base stays put while the tip
 * swings.
 */
const bends = (_: number, y: number) => ({ foot: 1 - height(y), tip: height(y) });

const ms = (...times: readonly number[]) => times;
/**
 * Pairs each value with the time at the same index, so `times` needs at least as many entries as
 * `values`.
 */
const wave = (values: readonly number[], times = ms(0, 400, 800, 1200, 1600)) => values.map((value, i) => [times[i]!, value] as const);
const blink = { scaleY: wave([0, 1, 0], ms(0, 90, 240)) };
/**
 * A lid at scale 0 is flat and shows the eye, at 1 it covers it. Animations without a blink pin it
 * at 0, or the lids would rest at full size over the eyes.
 */
const open = { scaleY: wave([0], ms(0)) };

/**
 * The logs hang on the ground and not on the foot, so they keep their shape when the fire
 * stretches or shrinks.
 */
const figure = new SkeletonBuilder('ember', 320, 340)
  .bone('ground', 160, 320)
  .bone('foot', 160, 300, 'ground')
  .bone('tip', 160, 190, 'foot')
  .bone('face', 160, 218, 'foot')
  .bone('left hand', 62, 226, 'foot')
  .bone('right hand', 258, 226, 'foot')
  .bone('left lid', 128, 186, 'face')
  .bone('right lid', 192, 186, 'face')
  .picture('left hand', own('hand'), [24, 188, 64, 74], 'left hand')
  .picture('right hand', own('hand'), [232, 188, 64, 74], 'right hand')
  .picture('flame', own('flame'), [40, 30, 240, 280], bends, { cells: [8, 12] })
  .picture('core', own('core'), [100, 136, 120, 164], bends, { cells: [4, 8] })
  .picture('left eye', own('eye'), [111, 184, 34, 44], 'face')
  .picture('right eye', own('eye'), [175, 184, 34, 44], 'face')
  .picture('left lid', own('lid'), [111, 182, 34, 44], 'left lid')
  .picture('right lid', own('lid'), [175, 182, 34, 44], 'right lid')
  .picture('mouth', own('smile'), [128, 234, 64, 30], 'face', { name: 'smile' })
  .picture('mouth', own('sorrow'), [128, 238, 64, 30], 'face', { name: 'sorrow' })
  .picture('logs', own('logs'), [20, 272, 280, 68], 'ground')
  .animation('sways', {
    tip: { angle: wave([0, 7, 0, -7, 0]), scaleY: wave([1, 1.05, 1, 1.05, 1]) },
    face: { angle: wave([0, 3, 0, -3, 0]) },
    'left lid': open,
    'right lid': open,
  })
  .animation('dances', {
    foot: { scaleY: wave([1, 1.08, 1, 1.08, 1], ms(0, 250, 500, 750, 1000)) },
    tip: { angle: wave([-9, 12, -12, 12, -9], ms(0, 250, 500, 750, 1000)) },
    face: { angle: wave([-5, 5, -5, 5, -5], ms(0, 250, 500, 750, 1000)) },
    'left hand': { angle: wave([0, 34, 0, 34, 0], ms(0, 250, 500, 750, 1000)) },
    'right hand': { angle: wave([0, -34, 0, -34, 0], ms(0, 250, 500, 750, 1000)) },
    'left lid': open,
    'right lid': open,
  })
  .animation('cheers', {
    foot: { scaleY: wave([1, 0.82, 1.28, 1], ms(0, 180, 460, 800)) },
    'left hand': { angle: wave([0, 70, 0], ms(0, 400, 800)) },
    'right hand': { angle: wave([0, -70, 0], ms(0, 400, 800)) },
    'left lid': open,
    'right lid': open,
  })
  .animation('shrinks', {
    foot: { scaleY: wave([1, 0.78], ms(0, 700)) },
    'left lid': blink,
    'right lid': blink,
    mouth: { attachment: [[0, 'sorrow', 'step']] },
  })
  .animation('droops', {
    foot: { scaleY: wave([0.78, 0.74, 0.78], ms(0, 1000, 2000)) },
    tip: { angle: wave([14, 18, 14], ms(0, 1000, 2000)) },
    'left lid': { scaleY: wave([0.45, 0.6, 0.45], ms(0, 1000, 2000)) },
    'right lid': { scaleY: wave([0.45, 0.6, 0.45], ms(0, 1000, 2000)) },
    mouth: { attachment: [[0, 'sorrow', 'step']] },
  });

export default [scene('social-streak-arena/skeleton_character.object', skeleton(figure))];
