import { InvitationPopup } from './trigger.ts';
import { stories } from '../../../stand-in/story.ts';

export default stories({}, { invitation: { opens: (host) => host.show(InvitationPopup) } });
