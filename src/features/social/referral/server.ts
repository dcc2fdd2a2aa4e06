/*
 * Declares the route that fetches an invitation, whose `code` must be there.
 */
import { must, text } from '../../../runtime/record.ts';
import { get, server } from '../../../runtime/server.ts';

export const ReferralServer = server('stage_data:referral_server_path', { invitation: get('invitation', {}, { code: must(text) }) });
