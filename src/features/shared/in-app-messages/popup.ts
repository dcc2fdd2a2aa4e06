import { hasFlag } from '../../../framework/feature.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { covered } from '../../../framework/popups/waiting.ts';
import { playVideo } from '../../../framework/toolkit/video.ts';
import { leadsSomewhere } from '../../../framework/user-actions.ts';
import { Pictures } from '../../../framework/views/pictures.ts';
import { closes, holder, label, picture } from '../../../framework/views/view.ts';
import { optionalAsset } from '../../../runtime/assets/dynamic-assets.ts';
import { isServed } from '../../../runtime/bus.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { logEvent } from '../../../runtime/server.ts';
import { words } from '../../../runtime/words.ts';
import { TileConfig } from '../../../store/tiles/api.ts';
import { AllowNotifications } from '../../permissions/push-notifications/api.ts';
import { followMessage, inAppCoinsField, InApps, trackPosterImpression, markViewed } from './api.ts';
import { InAppsSettings } from './cycle.ts';
import type { InAppMessage } from './message.ts';

const log = logger('InApps', Category.FEATURE);

const buttons = { go: closes('actionBtn', 'ACTION'), close: closes('closeBtn', 'CLOSE') };

const WordedPopup = popup(
  'InApps/sceneInAppPopup@.object',
  {
    ...buttons,
    hero: picture('heroPicture', 'fit'),
    title: label('firstTitleTxt'),
    line: label('secondTitleTxt'),
    body: label('bodyTxt'),
    coins: holder('coinsHolder'),
    caption: label('actionTxt'),
  },
  async (view, shown: InAppMessage, host) => {
    view.hero.picture = shown.url;
    for (const part of ['title', 'line', 'body'] as const) view[part].text = shown[part] && words(host, shown[part]);
    view.caption.text = words(host, shown.caption || 'popups_btnName_Ok');
    view.coins.visible = shown.coins > 0;
    if (shown.coins > 0) await inAppCoinsField(host, view.coins, shown.coins);
  },
);

const ImagePopup = popup(
  'InApps/sceneInAppImage@.object',
  { ...buttons, image: picture('image', 'fit') },
  (view, { url }: InAppMessage) => {
    view.image.picture = url;
  },
);

/** Messages whose pictures or videos have not come. They are not tried again before the next login. */
const leftOut = perSession(() => new Set<string>());

/** One that would lead to a feature that is switched off waits for it. */
export const canShow = (host: Host, { id, data, contentType }: InAppMessage): boolean =>
  !host.get(leftOut).has(id) &&
  (contentType !== 'VIDEO' || host.get(TileConfig).IN_APPS_VIDEO_IN_APPS_ENABLED) &&
  (data.type === 'SATISFACTION_BOX' ? isServed(host, InApps.satisfactionBox) : leadsSomewhere(host, data));

/** The message with the words and the picture that its asset has now. */
async function updatedFromAsset(host: Host, message: InAppMessage): Promise<InAppMessage> {
  const isUpdated = message.contentType === 'DYNAMIC_CONTENT' || hasFlag(host, 'inAppUpdateFromAssets');
  if (!message.assetId || !isUpdated) return message;
  const asset = await optionalAsset(host, message.assetId);
  return { ...message, ...asset?.texts(['title', 'line', 'body', 'caption']), url: asset?.media('image') ?? message.url };
}

/** Answers whether there was anything to show. */
export async function showInApp(host: Host, shown: InAppMessage, { isAsked = false, logsClosing = false } = {}): Promise<boolean> {
  const { id, contentType, data } = shown;
  if (data.type === 'SATISFACTION_BOX') {
    markViewed(host, shown);
    await host.ask(InApps.satisfactionBox, { inAppId: id, inAppData: data.inAppData });
    return true;
  }
  /** A popup that has answered nothing may come again. */
  const finish = async (result: string | undefined) => {
    if (logsClosing) logEvent(host, 'InappsClosedEvent', { funnel: 'loading', timer: 'loading' });
    if (result) markViewed(host, shown);
    if (result === 'ACTION' || result === 'ENDED') await followMessage(host, shown, 'IN_APP');
    else if (isServed(host, AllowNotifications.checkTrigger))
      await host.ask(AllowNotifications.checkTrigger, { source: 'UNIVERSAL_POPUP' });
    return true;
  };
  const leaveOut = (what: string) => {
    log.warn(`In-app message ${id} is left out: its ${what} has not come`);
    host.get(leftOut).add(id);
    return false;
  };
  const message = await updatedFromAsset(host, shown);
  const { url } = message;
  if (contentType === 'VIDEO') {
    const hasControls = host.get(InAppsSettings).IN_APPS_VIDEO_CONTROLS_ENABLED;
    const result = await playVideo(host, { regularUrl: url, autoplay: true, hasControls }, isAsked);
    return result === 'FAILED' ? leaveOut(`video "${url}"`) : finish(result);
  }
  const image =
    url &&
    (await covered(host, (me) =>
      me.wait(
        host
          .get(Pictures)
          .get(url, host)
          .catch(() => undefined),
      ),
    ));
  if (!image && !message.title) return leaveOut(`picture "${url}"`);
  trackPosterImpression(host, shown, undefined, 'in_app');
  return finish(await host.show(message.title ? WordedPopup : ImagePopup, message));
}
