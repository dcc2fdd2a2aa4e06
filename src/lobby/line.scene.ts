import { container, scene } from '../engine/scenes/source.ts';

/** What stands side by side in the hall, across the way in which it scrolls. */
const line = scene(
  'Lobby/sceneLine.object',
  container({ id: 'line', flow: 'down', gap: 16, size: ['own', '100%'], upright: { flow: 'right', gap: 8, size: ['100%', 'own'] } }),
);
/** Four machines beside a large one, on an upright screen. */
const block = scene('Lobby/sceneBlock.object', container({ id: 'block', flow: 'down', columns: 2, gap: 8, size: ['own', 'own'] }));

export default [line, block];
