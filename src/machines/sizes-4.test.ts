import { testSizes } from './sizes.testkit.ts';

await testSizes(4, 4);
