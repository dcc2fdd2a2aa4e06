import { feature, hasFlag } from '../../../framework/feature.ts';
import { busy } from '../../../framework/popups/busy.ts';
import { GenericErrorPopup, troubles } from '../../../framework/popups/generic-error.ts';
import { action } from '../../../framework/user-actions.ts';
import { fetchAssets } from '../../../framework/views/view.ts';
import { bannerProviders, posterGroups } from '../../../lobby/banners/api.ts';
import { answer } from '../../../runtime/bus.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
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

const convert = 'CONVERT_DUPLICATES';
/** The banner in the lobby that invites to trade spare cards. It is there until we know that it leads nowhere. */
const banner = perSession(() => ({ leadsNowhere: false }));
const isBannerShown = (host: Host) => hasSecondVersion(host) && !host.get(banner).leadsNowhere;
async function checkBanner(host: Host): Promise<void> {
  if (!hasSecondVersion(host)) return;
  const [info, hasPictures] = await Promise.all([host.attempt(conversionInfo(host)), fetchAssets(host, 'album_conversion_banner')]);
  host.get(banner).leadsNowhere = info?.isAvailable === false || !hasPictures;
  const isThere = host.get(posterGroups).all.some(({ posters }) => posters.some(({ action }) => action === convert));
  if (isThere && info?.conversionTime) host.get(bannerProviders).put(host, { id: convert, endsAt: info.conversionTime });
}
async function followBanner(host: Host): Promise<void> {
  logEvent(host, 'ALBUM_RECOMPLETION_CONVERT_DUPLICATES', { source: 'lobby_convert' });
  const info = await busy(host, conversionInfo);
  if (info?.isAvailable) await startConversion(host);
  else if (info) await host.show(GenericErrorPopup, troubles.glimCardsMaintenance);
}

export default feature({
  always: [serve, action(convert, followBanner, isBannerShown)],
  lobby: [checkBanner],
});
