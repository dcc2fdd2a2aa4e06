import { InAppActions } from '../../../lobby/actions/api.ts';
import { stories } from '../../../stand-in/story.ts';

export default stories(
  { opens: (host) => host.ask(InAppActions.open, { inAppId: 'survey', isForced: true }) },
  { question: { taps: ['optionBtn'] }, reasons: { taps: ['optionBtn', 'submitBtn', 'reasonWidget'] } },
);
