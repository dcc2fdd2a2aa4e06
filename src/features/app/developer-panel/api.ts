import { flag, int, text } from '../../../runtime/record.ts';
import { saved, savedOnDevice } from '../../../runtime/settings.ts';

/** What developers have switched on for themselves. */
export const DeveloperSettings = saved({
  /** Machines are answered by a pack of stubs. */
  IsGameApiStubEnabled: flag,
  GameApiStubId: text,
});

/** Which pictures this device loads from the next start on: those for a screen of so many lines. 0: as fits. */
export const ResolutionSettings = savedOnDevice({ customResolution: int });
