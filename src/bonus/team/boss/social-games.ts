import { socialGame } from '../team-game.ts';

const assetsTag = 'GlimBoss';
const scenes = ['GlimBoss/scene@.object', 'GlimBoss/sceneRoom@.object'] as const;

export default [
  ...socialGame({ type: 'GlimBoss', assetsTag, scenes, load: () => import('./game.ts') }),
  ...socialGame({ type: 'GlimBoss2', assetsTag, scenes, load: () => import('./game2.ts'), isSecondGeneration: true }),
];
