import { flag, text } from '../../../runtime/record.ts';
import { get, post, server } from '../../../runtime/server.ts';

export const EmailConsentServer = server('stage_data:email_consent_service_path', {
  state: get('consent', {}, { shouldAsk: flag }),
  /** `email` is the address that the server has so far. */
  reminder: get('consent/reminder', { isBackFromGame: flag }, { isDue: flag, email: text }),
  answer: post('consent', { isGiven: flag }, {}, { isRepeatable: true }),
});
