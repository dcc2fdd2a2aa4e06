import { fills } from '../../../engine/layout/layout.ts';
import type { SceneNode } from '../../../engine/nodes/node.ts';
import { loadVideo } from '../../../framework/toolkit/video.ts';
import { Banners, type Poster, posterGroups } from '../../../lobby/banners/api.ts';
import { optionalAsset } from '../../../runtime/assets/dynamic-assets.ts';
import type { Host } from '../../../runtime/host.ts';
import { TileMessages } from '../../../store/tiles/api.ts';
import { followMessage, storageOf, trackPosterImpression } from './api.ts';
import type { InAppMessage } from './message.ts';

const places = { LOBBY_BANNER: 'sticky', DYNAMIC_BANNERS: 'arena', BOTTOM_BANNER: 'bottom' } as const;

/** Plays over and over. With controls, a tap pauses it. */
const videoPoster =
  (url: string, { needShowVideoControls = true, needPlayVideoSound = true } = {}) =>
  async (host: Host, into: SceneNode): Promise<void> => {
    const videoPlayer = await loadVideo(host, { regularUrl: url });
    Object.assign(videoPlayer, { layout: fills, loop: true, volume: Number(needPlayVideoSound), playing: true });
    into.add(videoPlayer);
    if (needShowVideoControls) host.on(videoPlayer.tapped, () => (videoPlayer.playing = !videoPlayer.playing));
  };

function posterOf(shown: InAppMessage): Poster {
  const { id, url, title, line, caption, endsAt, contentType, data } = shown;
  const source = data.type === 'BOTTOM_BANNER' ? 'BOTTOM_BANNER' : 'LOBBY_BANNER';
  return {
    id,
    url,
    title,
    line,
    caption,
    badgeType: data.badgeType,
    endsAt,
    isTimerEnabled: data.isTimerEnabled,
    type: data.type,
    action: data.action,
    actionData: data.actionData,
    ...(data.ctaId && { clicked: (host: Host) => followMessage(host, shown, source) }),
    ...(contentType === 'DYNAMIC_CONTENT' && {
      title: '',
      mode: 'CONTENT' as const, // it has a button of its own
      hasCome: async (host: Host) => (await optionalAsset(host, shown.assetId)) !== undefined,
      show: (host: Host, container: SceneNode) =>
        host.ask(TileMessages.loadContent, {
          container,
          message: shown,
          sizeMode: 'Fit',
          onAction: () => void followMessage(host, shown, source),
        }),
    }),
    ...(contentType === 'VIDEO' && { show: videoPoster(url, { needShowVideoControls: false, needPlayVideoSound: false }) }),
  };
}

export function feedBanners(host: Host): void {
  for (const type of Object.keys(places) as (keyof typeof places)[]) {
    const storage = storageOf(host, type);
    host.on(storage.held.changed, () =>
      host.get(posterGroups).put(host, { id: `in-apps-${type}`, place: places[type], posters: storage.getMessages().map(posterOf) }),
    );
    let before: InAppMessage | undefined;
    host.on(Banners.posterShown, ({ poster }) => {
      const shown = storage.getMessages().find(({ id }) => id === poster.id);
      if (!shown) return;
      trackPosterImpression(host, shown, before, type.toLowerCase());
      before = shown;
    });
  }
}
