import { byKey, maybe, num } from '../../../runtime/record.ts';
import { get, server } from '../../../runtime/server.ts';

export const SocialJackpotServer = server('stage_data:social_jackpot_server_path', {
  /** By the machine's id, how far the jackpot that all its players fill has come. */
  jackpots: get('jackpots', {}, { socialJackpot: maybe({ maxProgressPerMachine: maybe(byKey(num)) }) }),
});
