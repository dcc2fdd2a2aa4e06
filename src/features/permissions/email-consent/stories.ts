import { stories } from '../../../stand-in/story.ts';
import { EmailConsentPopup } from './index.ts';
import { EmailReminderPopup } from './reminder.ts';

export default stories(
  {},
  {
    asked: { opens: (host) => host.show(EmailConsentPopup, '') },
    reminded: { opens: (host) => host.show(EmailReminderPopup, 'ada@harbour.example'), sees: 'emailField' },
  },
);
