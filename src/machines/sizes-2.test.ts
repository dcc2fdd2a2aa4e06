import { testSizes } from './sizes.testkit.ts';

await testSizes(2, 4);
