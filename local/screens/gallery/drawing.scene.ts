/*
 * Describes the gallery page on special ways of drawing: a skin on bones, light with shadows,
 * samplers, stencils, nested masks and what children inherit. The skin is computed at the top, the
 * other helpers shape nodes that repeat. Several cards depend on the order of their nodes or on
 * ids that one node uses to name another.
 */
import {
  byKind,
  type Child,
  column,
  container,
  fill,
  forever,
  type Look,
  mesh,
  row,
  sprite,
  target,
  text,
  to,
} from '../../../src/engine/scenes/source.ts';
import { card, page } from './card.ts';
import { playing, slide, turn } from './steps.ts';

const named = (name: string, ...content: Child[]) => column({ gap: 6 }, container({ size: [110, 110] }, content), text(name, 'caption'));
const square: Look = { size: [104, 104] };

/** A chest of 140 by 126 units in six rows, which hang the more on the upper bone the higher they lie. */
const rows = [0, 1, 2, 3, 4, 5, 6].map((i) => i / 6);
/**
 * Each corner is given twice, as seen from either bone, and both have to mean the same place at
 * rest. Bone 0 is at the lower edge, bone 1 is 63 higher: halfway down, at y 0.5, that is -63 from
 * the one and 0 from the other. The weights of a corner add up to 1. Seven rows of two corners
 * make six strips of two triangles; the second strip uses corners 2, 3, 4 and 4, 3, 5.
 */
const skin = {
  picture: 'ui/chest',
  vertices: rows.flatMap((y) =>
    [0, 1].map((x) => ({
      uv: { x, y },
      bones: [
        { boneIndex: 0, weight: y, position: { x: 140 * x - 70, y: 126 * y - 126 } },
        { boneIndex: 1, weight: 1 - y, position: { x: 140 * x - 70, y: 126 * y - 63 } },
      ],
    })),
  ),
  indices: rows.slice(1).flatMap((_, i) => [0, 1, 2, 2, 1, 3].map((corner) => 2 * i + corner)),
};
const bone = (look: Look, ...children: Child[]) => container({ size: [0, 0], ...look }, children);
/**
 * The properties are merged apart from the rest of the look. Spread with it alone, those of the
 * caller would replace the picture and the scale instead of adding to them.
 */
const star = (look: Look, ...children: Child[]) =>
  byKind('multiMask', { ...look, properties: { TextureName: 'ui/star', MaskScale: { x: 0.6, y: 0.6 }, ...look.properties } }, children);
/**
 * The inner star is shifted by 26 and 22, so the two overlap only in part and the modes give
 * different shapes.
 */
const twoStars = (MaskMode: string) => star({}, star({ properties: { MaskPosition: { x: 26, y: 22 }, MaskMode } }, fill('#50e0ff')));
/**
 * The width passes through 0 on the way to -1, where the other face turns up. The second step
 * leads back to 1, where the first one starts.
 */
const flipping = playing(forever(to({ scaleX: [1, -1] }, 1500, 'linear'), to({ scaleX: 1 }, 1500, 'linear')));

/**
 * The upper bone is a child of the lower one and sits at -63, as the skin expects. The light map
 * finds the lamp and the things by their ids. In 'wrap' the picture's coordinates run from 3 * 0 -
 * 1 = -1 to 3 * 1 - 1 = 2, three pictures in each direction. The turning square has to come before
 * the two chests, which are tested against the stencil it leaves: one is drawn where it matches,
 * the grey one where it does not.
 */
export default page(
  'Drawing',
  card(
    'A SKIN ON BONES',
    byKind(
      'skinnedMesh',
      { size: [140, 126], skin },
      bone({ at: 'bottom' }, bone({ y: -63, ...playing(forever(to({ angle: 24, x: 20 }, 900), to({ angle: -24, x: -20 }, 900))) })),
    ),
  ),
  card(
    'A LIGHT AND ITS SHADOWS',
    fill('#f0d8a0'),
    target(
      'things',
      {},
      [-90, 0, 90].map((x) => sprite('ui/chest', { size: [52, 46], x, y: 10 })),
    ),
    container({ id: 'lamp', size: [0, 0], y: -60, ...slide(110) }),
    byKind('lightMap', {
      light: 'lamp',
      occlusion: 'things',
      blend: 'multiply',
      properties: { SpotSize: { width: 620, height: 620 }, AmbientColor: '#302050', BlurRadius: 1, RayDepth: 40, Edge: 0.5 },
    }),
  ),
  card(
    'SAMPLED AND COMPRESSED',
    row(
      { gap: 8, fit: 1 },
      named('nearest', sprite('sample/checks', { ...square, sampler: 'nearest' })),
      named('wrap', mesh('sample/checks', [1, 1], [(x, y) => [x, y, 3 * x - 1, 3 * y - 1]], { ...square, sampler: 'wrap' })),
      named('compressed', sprite('sample/compressed', square)),
    ),
  ),
  card(
    'INSIDE AND OUTSIDE A STENCIL',
    target(
      'stencilled',
      {},
      fill('#fff', { size: [110, 110], depthStencil: 'stencilNeverReplace', ...turn(8000) }),
      sprite('ui/chest', { size: [200, 180], depthStencil: 'stencilEqualKeep' }),
      sprite('ui/chest', { size: [200, 180], depthStencil: 'stencilNotEqualKeep', saturation: 0 }),
    ),
  ),
  card('MASKS IN MASKS', row({ gap: 40, fit: 1 }, named('Add', twoStars('Add')), named('Multiply', twoStars('Multiply')))),
  card(
    'WHAT IS HANDED DOWN',
    row(
      { gap: 8, fit: 1 },
      named(
        'two faces',
        container(flipping, sprite('ui/coin', { ...square, cull: 'Back' }), sprite('ui/star', { ...square, cull: 'Front' })),
      ),
      named('added tint', sprite('ui/chest', { size: [104, 94], tint: '#2060c0', textureFunction: 'Add' })),
      named(
        'upright',
        container(
          turn(6000),
          fill('#a080e0', { size: [6, '100%'] }),
          bone(
            { at: 'top', y: 10 },
            byKind('inheritance', { properties: { InheritanceFlags: 5 } }, sprite('ui/chest', { size: [48, 44] })),
          ),
        ),
      ),
    ),
  ),
);
