import { flag } from '../../../runtime/record.ts';
import { get, post, server } from '../../../runtime/server.ts';

export const EmailConsentServer = server('stage_data:email_consent_service_path', {
  state: get('consent', {}, { shouldAsk: flag }),
  answer: post('consent', { isGiven: flag }, {}, { isRepeatable: true }),
});
