import { stories } from '../../../stand-in/story.ts';
import { EmailConsentPopup } from './index.ts';

export default stories({ opens: (host) => host.show(EmailConsentPopup, '') }, { asked: {} });
