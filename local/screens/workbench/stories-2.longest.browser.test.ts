import { testStories } from './testkit.ts';

await testStories(2);
