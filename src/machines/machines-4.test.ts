import { testMachines } from './each-way.testkit.ts';

await testMachines(4, 4);
