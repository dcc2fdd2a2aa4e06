import { stories } from '../../../stand-in/story.ts';
import { Profile } from './api.ts';

export default stories({ opens: (host) => host.ask(Profile.open, { openingMode: 'FORCE_OPEN' }), sees: 'faceBtn' }, { edit: {} });
