import { Game } from '../../../engine/game/game.ts';
import type { Host } from '../../../runtime/host.ts';
import { pick } from './panel.ts';
import { SlotResourceSelectorModel } from './resource-selector.ts';

/** Testers choose the packages that come in the version which the asset server has now. */
export async function selectResources(host: Host): Promise<void> {
  const { content } = host.get(Game);
  const offered = await host.wait(content.offered());
  const selector = new SlotResourceSelectorModel(
    content.versions.map(({ id, version }) => ({
      assetId: id,
      version,
      newVersion: '',
      needUpdate: false,
      isHighlighted: false,
      downloadUri: '',
    })),
  );
  for (;;) {
    const rows = selector.models.map(({ assetId, version, newVersion, isHighlighted }) => ({
      id: assetId,
      name: `${assetId} ${newVersion ? `${version} ▸ ${newVersion}` : version}`,
      isOn: isHighlighted,
    }));
    const chosen = await pick(host, 'Resources', rows);
    if (!chosen) break;
    const offer = offered.get(chosen.id);
    if (selector.getModelByAssetId(chosen.id)?.needUpdate) selector.resetVersionByAssetId(chosen.id);
    else if (offer) selector.updateModelVersionByAssetId(chosen.id, offer.version, offer.path);
  }
  const wanted = selector.models.filter(({ needUpdate }) => needUpdate).map(({ assetId }) => assetId);
  if (wanted.length > 0) await host.wait(content.renewOnly(wanted));
}
