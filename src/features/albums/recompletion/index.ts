import { feature, hasFlag } from '../../../framework/feature.ts';
import { action } from '../../../framework/user-actions.ts';
import { fetchAssets } from '../../../framework/views/view.ts';
import { answer } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { logEvent } from '../../../runtime/server.ts';
import { AlbumRecompletion } from './api.ts';
import { conversionInfo, startConversion } from './conversion.ts';
import { newRounds } from './new-round.ts';

const hasSecondVersion = (host: Host) => hasFlag(host, 'albumRecompletionV2');

function serve(host: Host): void {
  const begin = newRounds(host);
  answer(AlbumRecompletion, {
    open: async (me, { albumId }) => void (hasFlag(me, 'albumRecompletion') && (await begin(me, { albumId, asks: true }))),
    startNewRound: async (me) => void (hasSecondVersion(me) && (await begin(me, { asks: false }))),
    startConversion: async (me) => hasSecondVersion(me) && startConversion(me),
    getConversionInfo: async (me) => (hasSecondVersion(me) ? conversionInfo(me) : undefined),
  })(host);
}

/** The banner in the lobby that invites to trade spare cards. */
async function followBanner(host: Host): Promise<void> {
  logEvent(host, 'ALBUM_RECOMPLETION_CONVERT_DUPLICATES', { source: 'lobby_convert' });
  await startConversion(host);
}

export default feature({
  always: [serve, action('CONVERT_DUPLICATES', followBanner, hasSecondVersion)],
  lobby: [(host) => hasSecondVersion(host) && fetchAssets(host, 'album_conversion_banner')],
});
