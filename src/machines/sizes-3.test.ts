import { testSizes } from './sizes.testkit.ts';

await testSizes(3, 4);
