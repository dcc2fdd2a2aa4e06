import { feature } from '../../../framework/feature.ts';
import { busy } from '../../../framework/popups/busy.ts';
import { type InfoPage, InfoPages, pagesOfAsset, pagesOfPackage } from '../../../framework/toolkit/info-pages.ts';
import { optionalAsset } from '../../../runtime/assets/dynamic-assets.ts';
import { answer } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';
import { FeatureInfo, featureInfoSkin, featureInfoSkins, type OpenFeatureInfo, staticPages } from './api.ts';
import { introductions } from './introduction.ts';

async function contentOf(host: Host, { dynamicAssetTag: assetId, assetsFilter = '', staticAssetsTag, skipMissingPages }: OpenFeatureInfo) {
  // The game's own pages do when the operators' can't be had.
  const asset = await optionalAsset(host, assetId);
  const filter = (name: string) => name.startsWith(assetsFilter);
  let pages: readonly InfoPage[] = asset ? await pagesOfAsset(host, { assetId: assetId!, filter, preloadAssets: skipMissingPages }) : [];
  if (pages.length === 0 && staticAssetsTag) {
    const registered = host.get(staticPages).value.findLast(({ tag }) => tag === staticAssetsTag);
    pages = registered?.pages() ?? (await pagesOfPackage(host, staticAssetsTag));
  }
  if (pages.length === 0) throw new Error(`There are no info pages, neither in "${assetId ?? ''}" nor in "${staticAssetsTag ?? ''}"`);
  return { pages, videoUrl: asset?.media('video') };
}

async function openFeatureInfo(host: Host, wanted: OpenFeatureInfo): Promise<void> {
  const content = await busy(host, (waiting) => waiting.wait(contentOf(host, wanted)));
  if (!content) return;
  const skins = host.get(featureInfoSkins).value;
  const skin = skins.findLast(({ skinId }) => skinId === wanted.skinId) ?? skins.find(({ skinId }) => skinId === 'Default')!;
  await host.show(InfoPages.with({ showing: wanted.showingBehavior ?? 'default' }), {
    title: wanted.title ?? words(host, 'featureInfo_title'),
    tabs: [{ pages: content.pages }],
    theme: wanted.theme ?? skin.theme,
    scene: skin.scene,
    initialPage: wanted.initialPage,
    video: content.videoUrl ? { regularUrl: content.videoUrl, autoplay: true } : undefined,
  });
}

export default feature({
  always: [
    featureInfoSkin({ skinId: 'Default', scene: 'FeatureInfo/sceneFeatureInfo@.object' }),
    featureInfoSkin({ skinId: 'DefaultV2' }),
    answer(FeatureInfo, { open: openFeatureInfo }),
    introductions,
  ],
});
