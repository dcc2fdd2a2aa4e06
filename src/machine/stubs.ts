import { flag, or, text } from '../runtime/record.ts';
import { saved } from '../runtime/settings.ts';

/** Developers can have machines answered by stubs, to see the same outcome in every spin. */
export const StubSettings = saved({
  IsGameApiStubEnabled: flag,
  /** The chosen pack's address at the service of stubs. */
  GameApiStubId: or(text, '0'),
});
