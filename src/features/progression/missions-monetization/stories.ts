import { InAppActions } from '../../../lobby/actions/api.ts';
import { stories } from '../../../stand-in/story.ts';
import { inAppId } from './stand-in.ts';

export default stories(
  { opens: (host) => host.ask(InAppActions.open, { inAppId, isForced: true }), closes: ['closeBtn'] },
  { checked: { sees: 'actionBtn' }, offer: { taps: ['actionBtn'], sees: 'buyBtn' } },
);
