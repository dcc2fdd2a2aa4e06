import { testMachines } from './each-way.testkit.ts';

await testMachines(3, 4);
