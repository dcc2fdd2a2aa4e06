import type { Theme } from '../../../framework/look/theme.ts';
import type { Showing } from '../../../framework/popups/showing.ts';
import type { InfoPage } from '../../../framework/toolkit/info-pages.ts';
import type { AssetReference } from '../../../framework/views/dynamic-art.ts';
import { request, topic } from '../../../runtime/bus.ts';
import { type Flow, type Host, perSession } from '../../../runtime/host.ts';
import { OwnedList } from '../../../runtime/observable.ts';

export interface OpenFeatureInfo {
  /** "Default", "DefaultV2", or what a feature has registered. */
  readonly skinId?: string;
  readonly title?: string;
  readonly theme?: Theme;
  readonly showingBehavior?: Showing;
  /** A dynamic asset with the pages as pictures, and perhaps a "video". Where it has none, the game's own are shown. */
  readonly dynamicAssetTag?: string;
  /** Only the pictures of that asset whose names begin with this; it may hold others, too. */
  readonly assetsFilter?: string;
  /** The game's own: what `infoPages` has registered under this tag, or the pictures "page1", "page2" … of this package. */
  readonly staticAssetsTag?: string;
  /** Pictures that don't come are left out, instead of showing as missing. */
  readonly skipMissingPages?: boolean;
  readonly initialPage?: number;
}

export const FeatureInfo = topic('GB.FeatureInfo', {
  /** Shows how a feature is played, and answers when the pages have closed. */
  open: request<OpenFeatureInfo>('OpenFeatureInfo'),
});

export interface FeatureInfoSkin {
  readonly skinId: string;
  /** With the nodes of `InfoPages`; the house's themed frame unless said. */
  readonly scene?: string;
  readonly theme?: Theme;
}
export const featureInfoSkins = perSession(() => new OwnedList<FeatureInfoSkin>());
export const featureInfoSkin =
  (skin: FeatureInfoSkin): Flow =>
  (host) =>
    host.get(featureInfoSkins).add(host, skin);

export const staticPages = perSession(() => new OwnedList<{ readonly tag: string; readonly pages: () => readonly InfoPage[] }>());
/** `always: [infoPages('quest_info_pages', (host) => [rulesPage({ icon, text }, …)])]`. */
export const infoPages =
  (tag: string, pages: (host: Host) => readonly InfoPage[]): Flow =>
  (host) =>
    host.get(staticPages).add(host, { tag, pages: () => pages(host) });

/** By its address, or as an item of a dynamic asset. */
interface Introduction {
  readonly url?: string;
  readonly asset?: AssetReference;
}

/** Both answer when the player has closed it. */
export const FeatureIntroduction = topic('FEATURE_INFO', {
  showVideo: request<Introduction & { readonly autoplay?: boolean }>('ShowFeatureInfoVideo'),
  showImage: request<Introduction>('ShowFeatureInfoImage'),
});
