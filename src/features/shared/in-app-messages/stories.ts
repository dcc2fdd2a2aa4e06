import { InAppActions } from '../../../lobby/actions/api.ts';
import { stories } from '../../../stand-in/story.ts';

export default stories({ opens: (host) => host.ask(InAppActions.open, { inAppId: 'friends-popup', isForced: true }) }, { popup: {} });
