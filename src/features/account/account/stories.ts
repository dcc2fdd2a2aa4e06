import { ContactSupportPopup } from '../../../framework/popups/contact-support.ts';
import { LoginScreen } from '../../../net/login/screen.ts';
import { words } from '../../../runtime/words.ts';
import { stories } from '../../../stand-in/story.ts';
import { Account } from './api.ts';
import { ConflictPopup } from './connect.ts';

export default stories(
  {},
  {
    guest: { opens: (host) => host.ask(Account.open), sees: 'verifyBtn' },
    reminder: {
      opens: (host) =>
        host.ask(Account.remind, {
          titleLines: [words(host, 'guest_save_your'), words(host, 'guest_progress')],
          mascotType: 'Phone',
          analyticsContent: '',
        }),
    },
    conflict: { opens: (host) => host.show(ConflictPopup, ConflictPopup.example!), sees: 'mineBtn' },
    restricted: {
      opens: (host) =>
        host.show(ContactSupportPopup, { ...ContactSupportPopup.example!, line: words(host, 'popups_loginRestricted', '\n') }),
    },
    loginScreen: { opens: (host) => host.show(LoginScreen, LoginScreen.example!) },
  },
);
