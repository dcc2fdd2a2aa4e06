import { testSizes } from './sizes.testkit.ts';

await testSizes(1, 4);
