import { container, scene } from '../engine/scenes/source.ts';

/** What stands side by side in the hall, across the way in which it scrolls. */
export default scene(
  'Lobby/sceneLine.object',
  container({ id: 'line', flow: 'down', gap: 16, size: ['own', '100%'], upright: { flow: 'right', gap: 8, size: ['100%', 'own'] } }),
);
