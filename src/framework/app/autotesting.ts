import { event, topic } from '../../runtime/bus.ts';

/** The developer panel starts these tests, and whoever measures listens. */
export const SelfTest = topic('SelfTest', { startMachineMemoryTest: event('StartMachineMemoryTest') });
