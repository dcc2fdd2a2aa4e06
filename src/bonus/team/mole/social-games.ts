import { socialGame } from '../team-game.ts';

export default socialGame({
  type: 'GardenMole',
  assetsTag: 'GardenMole',
  scenes: ['GardenMole/scene@.object', 'GardenMole/sceneRoom@.object'],
  load: () => import('./game.ts'),
});
