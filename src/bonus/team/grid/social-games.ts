import { socialGame } from '../team-game.ts';

export default socialGame({
  type: 'TeamGrid',
  assetsTag: 'TeamGrid',
  scenes: ['TeamGrid/scene@.object', 'TeamGrid/sceneRoom@.object'],
  load: () => import('./game.ts'),
});
