import { event, topic } from '../../runtime/bus.ts';

/** Marks a value that automated tests rely on, so that whoever changes it knows. */
export const autotesting = <T>(value: T): T => value;

/** The developer panel starts these tests, and whoever measures listens. */
export const SelfTest = topic('SelfTest', { startMachineMemoryTest: event('StartMachineMemoryTest') });
