import { base64Url } from '../../runtime/base/bytes.ts';

/** The mediation service hands this text to the server of whoever pays for the film: base64url of a record, or nothing. */
export function encodeCustomDataToBase64(featureName = '', rewardId = '', adId = '', creativeId = ''): string {
  if (!featureName && !rewardId && !adId && !creativeId) return '';
  return base64Url(new TextEncoder().encode(JSON.stringify({ featureName, rewardId, ad_id: adId, creativeId })));
}
