import { testScenes } from './scenes.testkit.ts';

await testScenes(2, 3);
