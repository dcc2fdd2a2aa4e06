import { testScenes } from './scenes.testkit.ts';

await testScenes(3, 3);
