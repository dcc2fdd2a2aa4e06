import { featureModule } from '../../../framework/feature.ts';
import { IGameSession } from '../../../net/session.ts';

export const emailConsent = featureModule({
  name: 'EmailConsentModule',
  flags: ['EmailConsent'],
  /** Only these logins bring an address. */
  when(session) {
    const { loginMode } = session.get(IGameSession);
    return loginMode.supportsEmailReminders || loginMode.socialPlatform === 'HUBSIGN';
  },
  load: () => import('./index.ts'),
});
