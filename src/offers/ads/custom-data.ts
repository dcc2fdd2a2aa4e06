/** The mediation service hands this text to the server of whoever pays for the film: base64url of a record, or nothing. */
export function encodeCustomDataToBase64(featureName = '', rewardId = '', adId = '', creativeId = ''): string {
  if (!featureName && !rewardId && !adId && !creativeId) return '';
  const bytes = new TextEncoder().encode(JSON.stringify({ featureName, rewardId, ad_id: adId, creativeId }));
  return btoa(String.fromCharCode(...bytes))
    .replaceAll('+', '-')
    .replaceAll('/', '_')
    .replace(/=+$/, '');
}
