import { stories } from '../../../stand-in/story.ts';
import { InvitationPopup } from './trigger.ts';

export default stories({}, { invitation: { opens: (host) => host.show(InvitationPopup) } });
