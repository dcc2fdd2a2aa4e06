import { coinWheel } from './one-spin.ts';

/** After the last mission of machine 502 the window of the belfry turns for the great prize. */
export default coinWheel({
  assets: 'BonusBelfry',
  scene: 'BonusBelfry/sceneFinal@.object',
  sectors: 10,
  rotation: { turns: 6, ms: 7000 },
});
