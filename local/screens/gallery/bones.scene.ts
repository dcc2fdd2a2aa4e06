/*
 * Describes the gallery page on bones, alignment, 3D and bodies. Small helpers at the top build
 * the parts that several cards use, such as limbs, stars and the turning gem, and the page puts
 * them together. Nodes find each other by id, so a target or a bone has to carry just the name
 * that is used elsewhere in the scene.
 */
import { vector } from '../../../src/engine/3d/math.ts';
import { plainLight, plainNode } from '../../../src/engine/3d/scene-file.ts';
import { lathe, material, mesh3D, pod3D, view3D } from '../../../src/engine/3d/source.ts';
import { byKind, type Child, container, forever, holder, type Look, sprite, to } from '../../../src/engine/scenes/source.ts';
import { owl } from '../../../src/framework/look/owl.ts';
import { card, page } from './card.ts';
import { bodies } from './physics.ts';
import { playing, slide, turn } from './steps.ts';

/**
 * Without a size, a joint is a mere point, and what it holds is placed around that point.
 */
const joint = { size: [0, 0] } as const;
/**
 * A bar from one joint to the next, 8 units longer at both ends: for a length of 90 it is 106 long
 * with its middle at 45, from -8 to 98. The coin comes last and so lies over the joint, on top of
 * the bar and the next limb.
 */
const limb = (length: number, colour: string, ...children: Child[]) => [
  sprite(`ui/progress-${colour}`, { size: [length + 16, 22], x: length / 2 }),
  children,
  sprite('ui/coin', { size: [28, 28] }),
];
const star = (id: string, look: Look) => sprite('ui/star', { id, size: [44, 42], ...look });

/**
 * A full turn in even steps. 360 degrees look like 0, so the start of the next round shows no
 * jump; `x` stays the same throughout.
 */
const spinning = (x: number, ms: number): Look =>
  playing(forever(to({ properties: { Angle: [vector(x, 0, 0), vector(x, 360, 0)] } }, ms, 'linear')));
/**
 * The outline begins and ends at 0, on the axis, which closes the gem at both tips.
 */
const gem = lathe(8, [[0, -44], [40, -44], [70, -12], [0, 66]]); // prettier-ignore
const orbit = Array.from({ length: 90 }, (_, frame) =>
  vector(110 * Math.cos((frame * Math.PI) / 45), 0, 110 * Math.sin((frame * Math.PI) / 45)),
);

/**
 * Each next joint sits at the length of its limb, 90 or 110, so the limbs meet. Both chains reach
 * for 'near', a star at the top of a turning box, which thus runs in a circle. The chest goes to
 * 'far' and back as its amount runs from 0 to 1 and to 0 again. The moon's path has 90 positions,
 * 4 degrees apart; the last stops one step short of the first, so none is doubled when it starts
 * over. 'bodies' is the holder that the gallery looks up to draw outlines.
 */
export default page(
  'Bones',
  card('A SKELETON', owl({ fit: 1 })),
  card(
    'BONES THAT REACH',
    byKind(
      'threeBoneIk',
      { ...joint, x: -110, y: 50, target: 'near', bones: ['elbow', 'hand'], properties: { Stretch: true } },
      limb(90, 'green', container({ ...joint, id: 'elbow', x: 90 }, limb(90, 'blue', container({ ...joint, id: 'hand', x: 90 })))),
    ),
    byKind(
      'twoBoneIk',
      { ...joint, x: 130, y: -80, target: 'near', bones: ['tip'], properties: { Stretch: true, Compress: true } },
      limb(110, 'gold', container({ ...joint, id: 'tip', x: 110 })),
    ),
    container({ size: [130, 130], ...turn(5000) }, star('near', { at: 'top' })),
  ),
  card(
    'BETWEEN TWO PLACES; ALIGNED',
    container({ id: 'far', at: 'top', y: 10, size: [84, 76], angle: 40, ...slide(100) }, star('mark', {})),
    byKind(
      'blendTransform',
      {
        at: 'bottom left',
        size: [84, 76],
        target: 'far',
        ...playing(forever(to({ properties: { Amount: [0, 1] } }, 1500), to({ properties: { Amount: 0 } }, 1500))),
      },
      sprite('ui/chest', { size: [84, 76] }),
    ),
    byKind(
      'alignment',
      { ...joint, at: 'bottom right', properties: { HAlignment: 1, VAlignment: 1 } },
      star('one', {}),
      star('other', slide(60)),
    ),
  ),
  card(
    'A MESH, A CAMERA, A LIGHT',
    view3D(
      '#505070',
      {},
      byKind('camera3D', { target: 'gem', properties: { Position: vector(0, -110, -260), Fov: 40 } }),
      byKind('light3D', { properties: { Position: vector(-100, -120, -160) } }),
      mesh3D('gem', gem, material('#ff3c78'), { id: 'gem', ...spinning(0, 6000) }),
    ),
  ),
  card(
    'A 3D SCENE, A PICTURE, A TEXT',
    view3D(
      '#606070',
      {},
      byKind(
        'node3D',
        spinning(0, 9000),
        byKind('sprite3D', { properties: { SpriteName: 'fx/coin-1', Origin: vector(40, 40, 0), Position: vector(0, -40, 0) } }),
        byKind('text3D', {
          properties: { Style: 'title', Text: 'RICH', FontSize: 44, Size: { width: 200, height: 60 }, Origin: vector(100, 0, 0) },
        }),
      ),
      pod3D(
        'moons',
        {
          meshes: [gem],
          materials: [material('#40c0ff')],
          lights: [plainLight()],
          nodes: [
            {
              ...plainNode(),
              index: 0,
              materialIndex: 0,
              positions: orbit,
              scales: [{ xyz: vector(0.35, 0.35, 0.35), xyz_axis: vector(0, 0, 0), stretch: 0 }],
            },
            { ...plainNode(), index: 1, positions: [vector(-100, -200, -300)] },
          ],
        },
        { properties: { Angle: vector(20, 0, 0) } },
      ),
    ),
  ),
  card('BODIES, AS THE FILE DESCRIBES THEM', byKind('container', { records: bodies }, holder('bodies', joint))),
);
