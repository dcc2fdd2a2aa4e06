import type { SceneNode } from '../../../engine/nodes/node.ts';
import { tooltip } from '../../../framework/toolkit/tooltip.ts';
import { bindImage } from '../../../framework/views/dynamic-art.ts';
import { build, button, fetchAssets, holder, picture, sceneView } from '../../../framework/views/view.ts';
import { Machines } from '../../../machine/api.ts';
import { dynamicAsset } from '../../../runtime/assets/dynamic-assets.ts';
import type { Host } from '../../../runtime/host.ts';
import { logEvent } from '../../../runtime/server.ts';

const tag = 'sku_craze_info_tooltip';
const InfoButton = sceneView(`${tag}/sceneInfoButton.object`, {
  open: button('skuCrazeInfoBtn'),
  watermark: picture('watermarkHolder', 'fit'),
});
const InfoTooltip = sceneView(`${tag}/sceneInfoTooltip.object`, { screen: holder('screenHolder') });
const openMs = 8000;

/** Answers what opens it; nothing when its package or one of its pictures has not come. */
export async function infoTooltip(host: Host, into: SceneNode, assetId: string): Promise<((host: Host) => Promise<unknown>) | undefined> {
  const [hasScenes, asset] = await Promise.all([fetchAssets(host, tag), host.ask(dynamicAsset(assetId))]);
  if (!hasScenes || !asset?.media('info_tooltip_screen')) return undefined;
  const view = await build(host, InfoButton, into);
  if (!(await bindImage(host, { assetId, assetName: 'icon_watermark' }, view.watermark))) return undefined;

  const open = async (me: Host) => {
    const current = await me.ask(Machines.current);
    logEvent(me, 'SKU_CRAZE_INFO_TOOLTIP_OPENED', { machine_id: String(current?.machine ?? 0) });
    const showScreen = ({ screen }: { screen: SceneNode }, tip: Host) =>
      bindImage(tip, { assetId, assetName: 'info_tooltip_screen' }, screen);
    await tooltip(me, view.open, InfoTooltip, showScreen, openMs);
  };
  host.on(view.open.tapped, () => open(host));
  return open;
}
