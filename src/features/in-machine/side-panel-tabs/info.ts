/*
 * Supplies the side panel's info: a rules page with a line for each of three panels that the
 * player has, and an answer to the request that opens the info. The two meet in the tag under
 * which the page is registered and asked for.
 */
import { rulesPage } from '../../../framework/toolkit/info-pages.ts';
import { hasPanel, SidePanel } from '../../../machine/side-panel/api.ts';
import { dynamicAsset } from '../../../runtime/assets/dynamic-assets.ts';
import { answer } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';
import { FeatureInfo, infoPages } from '../../shared/feature-info/api.ts';

const [assetId, pagesTag] = ['msp_feature_info', 'msp_info_pages'];

/** Newcomers don't read of tabs that they will get later. */
export const panelPages = infoPages(pagesTag, (host) => [
  rulesPage(
    ...(['features', 'missions', 'offers'] as const)
      .filter((panel) => hasPanel(host, panel))
      .map((panel) => ({ icon: `MachineSidePanel/${panel}`, text: words(host, `sidePanel_info_${panel}`) })),
  ),
]);

/** Only where the operators have switched the pages on. */
export async function panelInfo(host: Host): Promise<void> {
  // Without the manifest in the asset no answer is registered, so the request to open the info
  // finds nobody here.
  const asset = await host.ask(dynamicAsset(assetId));
  if (!asset?.names.includes('feature_info_manifest')) return;
  answer(SidePanel, {
    openInfo: (me) => me.ask(FeatureInfo.open, { title: words(me, 'sidePanel_info'), dynamicAssetTag: assetId, staticAssetsTag: pagesTag }),
  })(host);
}
