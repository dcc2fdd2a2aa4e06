import { testSizes } from './sizes.testkit.ts';

testSizes(4);
