/*
 * Describes the two verification calls. The state bypasses the cache because verify asks for it
 * repeatedly and must notice when it changes.
 */
import { flag, must, text } from '../../../runtime/record.ts';
import { get, post, server } from '../../../runtime/server.ts';

export const VerificationServer = server('stage_data:verification_service_path', {
  state: get('verification', {}, { isNeeded: flag, type: text }, { withoutCache: true }),
  begin: post('verification/inquiries', { source: text }, { inquiryId: must(text) }),
});
