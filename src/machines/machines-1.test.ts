import { testMachines } from './each-way.testkit.ts';

await testMachines(1, 4);
