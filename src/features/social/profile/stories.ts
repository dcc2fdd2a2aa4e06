/*
 * Shows the opened profile editor as a story, which is ready when a face is seen.
 */
import { stories } from '../../../stand-in/story.ts';
import { Profile } from './api.ts';

export default stories(
  { isAlone: true, opens: (host) => host.ask(Profile.open, { openingMode: 'FORCE_OPEN' }), sees: 'faceBtn' },
  { edit: {} },
);
