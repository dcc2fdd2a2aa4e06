import {
  column,
  container,
  forever,
  full,
  holder,
  type Look,
  on,
  par,
  row,
  scene,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  visible,
} from '../../engine/scenes/source.ts';
import { owl } from '../look/owl.ts';
import { floating } from '../look/parts.ts';

const part = (name: string, root: SourceNode) => scene(`FeatureToolkit/Onboarding/scene${name}.object`, root);
const paper = '#fff8e6';

function speech(side: 'left' | 'right') {
  const mascot = holder('mascot', { size: [250, 236], upright: { size: [200, 188] }, ...floating(6) }, owl({ id: 'owl', size: full }));
  const arrow = (id: string, look: Look) =>
    container({ id, size: [48, 24], ...look }, sprite('kit/arrow', { tint: paper }), sprite('kit/arrow-edge'));
  const bubble = container(
    {
      id: 'bubble',
      size: [510, 'own'],
      upright: { size: [444, 'own'] },
      state: 'beside',
      states: {
        beside: [visible('arrowAside'), visible('arrowAlong', false)],
        below: [visible('arrowAside', false), visible('arrowAlong')],
      },
    },
    sprite('kit/card', { size: full, tint: paper }),
    sprite('kit/card-edge', { size: full }),
    // Both point at the mascot, which in a column stands first or last.
    arrow('arrowAside', side === 'left' ? { at: 'left', x: -36, angle: 90 } : { at: 'right', x: 36, angle: -90 }),
    arrow('arrowAlong', side === 'left' ? { at: 'top', y: -24, angle: 180 } : { at: 'bottom', y: 24 }),
    column(
      { size: ['100%', 'own'], margin: 28 },
      text('', 'caption-dark', {
        id: 'bubbleTxt',
        size: ['100%', 'own'],
        wrap: true,
        fontSize: 29,
        upright: { size: ['116%', 'own'], scale: 0.86 }, // lines that end by themselves stay whole
      }),
    ),
  );
  const parts = [mascot, bubble, holder('bubbleImage', { size: [440, 260] })];
  return row(
    {
      id: 'speech',
      gap: 22,
      fit: 0.96,
      state: 'show',
      states: { show: [sound('popup-open'), par(to({ alpha: [0, 1] }, 160), on('bubble', to({ scale: [0.6, 1] }, 320, 'spring')))] },
    },
    side === 'left' ? parts : parts.reverse(),
  );
}

const tapping = on('hand', forever(to({ y: [22, 0], scale: [1, 0.94] }, 420, 'in'), to({ y: 22, scale: 1 }, 480)));
// The tip of the finger lies at the origin.
const pointer = container(
  {
    id: 'pointer',
    at: 'top left',
    size: [0, 0],
    states: { left: [on('arm', to({ scaleX: 1, angle: -24 })), tapping], right: [on('arm', to({ scaleX: -1, angle: 24 })), tapping] },
  },
  container({ id: 'arm', size: [0, 0] }, sprite('kit/pointer', { id: 'hand', x: 11, y: 56, size: [108, 115] })),
);

export default [
  part('MascotLeft', speech('left')),
  part('MascotRight', speech('right')),
  part('Pointer', pointer),
  part(
    'Highlight',
    sprite('kit/highlight', {
      id: 'highlight',
      state: 'glow',
      states: { glow: forever(to({ alpha: [1, 0.55] }, 700), to({ alpha: 1 }, 700)) },
    }),
  ),
  part('Image', holder('imageHolder', { margin: 48 })),
  part('TouchArea', container({ id: 'tutorialBtn' })),
];
