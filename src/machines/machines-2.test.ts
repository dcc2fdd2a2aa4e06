import { testMachines } from './each-way.testkit.ts';

await testMachines(2, 4);
