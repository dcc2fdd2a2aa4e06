import { coinWheel } from '../wheels/one-spin.ts';

/** Signposts point the way to a prize. */
export default coinWheel({
  assets: 'BonusSignposts',
  scene: 'BonusSignposts/sceneWheel@.object',
  sectors: 8,
  rotation: { turns: 5, ms: 5600 },
});
