/*
 * Lays out the panel of indicators, the frame for one of them and the divider between two. The
 * panel hangs on its bottom edge and takes its height from the column, so it grows upwards with
 * the number of rows.
 */
import { column, container, full, holder, par, scene, sprite, to } from '../../../engine/scenes/source.ts';
import { halo } from '../../../framework/look/parts.ts';
import { card, themes } from '../../../framework/look/theme.ts';

/**
 * Opening makes the node visible before it fades in, and closing hides it only after the fade, as
 * neither movement would be seen on a hidden node.
 */
const indicators = container(
  {
    id: 'betIndicators',
    at: 'bottom',
    size: ['100%', 'own'],
    pivot: 'bottom',
    hidden: true,
    states: {
      open: [to({ visible: true }), par(to({ alpha: 1 }, 160), to({ scale: 1 }, 260, 'spring'))],
      closed: [par(to({ alpha: 0 }, 200), to({ scale: 0.7 }, 200, 'in')), to({ visible: false })],
    },
  },
  card(themes.night, { edge: 'gold' }),
  column({ id: 'indicators', size: ['100%', 'own'], margin: [8, 10, 8, 12], gap: 6 }),
);

export default [
  scene('MachineSidePanel/BetIndicator/sceneBetIndicators.object', indicators),
  scene('MachineSidePanel/BetIndicator/sceneBetIndicator.object', container({ size: [180, 56] }, holder('indicatorContent'))),
  scene(
    'MachineSidePanel/BetIndicator/sceneHorizonDeviderElement.object',
    container(
      { size: [180, 6] },
      halo(180, '#ffe46a', { size: [170, 6] }),
      sprite('fx/glint', { size: [20, 20] }),
      holder('indicatorContent', { size: full }),
    ),
  ),
];
