import { testScenes } from './scenes.testkit.ts';

await testScenes(1, 3);
