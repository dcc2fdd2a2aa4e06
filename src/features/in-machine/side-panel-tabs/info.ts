import { rulesPage } from '../../../framework/toolkit/info-pages.ts';
import { SidePanel } from '../../../machine/side-panel/api.ts';
import { dynamicAsset } from '../../../runtime/assets/dynamic-assets.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';
import { FeatureInfo, infoPages } from '../../shared/feature-info/api.ts';

const [assetId, pagesTag] = ['msp_feature_info', 'msp_info_pages'];

export const panelPages = infoPages(pagesTag, (host) => [
  rulesPage(
    ...(['features', 'missions', 'offers'] as const).map((panel) => ({
      icon: `MachineSidePanel/${panel}`,
      text: words(host, `sidePanel_info_${panel}`),
    })),
  ),
]);

/** Only while the operators have pages for it. */
export function panelInfo(host: Host): void {
  const askForPages = () => host.ask(dynamicAsset(assetId));
  host.start(askForPages); // ahead: a tap then leads on at once
  host.on(SidePanel.openInfo, async () => {
    const asset = await askForPages();
    if (!asset?.names.includes('feature_info_manifest')) return;
    await host.ask(FeatureInfo.open, { title: words(host, 'sidePanel_info'), dynamicAssetTag: assetId, staticAssetsTag: pagesTag });
  });
}
