import { endsIn, flag, int, lenient, list, maybe, must, text } from '../../../runtime/record.ts';
import { get, message, post, server } from '../../../runtime/server.ts';
import { Sku } from '../../../store/rewards/api.ts';
import { Mission, Update } from './model.ts';

const Event = { eventId: must(int), endsIn, isLocked: flag, assetId: text, missions: list(Mission) };
/** An update that can't be read doesn't hide what was paid. */
const Claimed = { rewardResults: list(Sku), update: lenient(Update) };

export const PrizeCrazeServer = server('stage_data:prize_craze_service_path', {
  state: get('prize-craze/state', {}, { event: maybe(Event) }),
  // What is claimed pays no second time, so a lost answer may be asked for again.
  claim: post('prize-craze/claim', { uniqueId: must(text) }, Claimed, { hasGuid: true }),
  claimAll: post('prize-craze/claim-all', { eventId: must(int) }, Claimed, { hasGuid: true }),
});

export const PrizeCrazeUpdated = message('prizeCraze.updated', Update);
