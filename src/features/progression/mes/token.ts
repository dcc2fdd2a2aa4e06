/*
 * Gives the picture of an event's token, either as a reference for others to bind or built into a
 * node as an icon.
 */
import type { SceneNode } from '../../../engine/nodes/node.ts';
import { bindImage } from '../../../framework/views/dynamic-art.ts';
import { build, picture, sceneView } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import type { MesConfig } from './model.ts';
import { token } from './theme.ts';

const TokenHolder = sceneView('MES/Token/sceneTokenHolder.object', { icon: picture('tokenHolder', 'fit') });

type Event = Pick<MesConfig, 'assetId'>;

/** The event's own token, or else a pearl. */
export async function tokenIcon(host: Host, { assetId }: Event, into: SceneNode): Promise<void> {
  const { icon } = await build(host, TokenHolder, into);
  // Without an asset of its own, the event keeps the picture that the scene already has.
  if (assetId) await bindImage(host, tokenPicture({ assetId }), icon);
}
export const tokenPicture = ({ assetId }: Event) => (assetId ? { assetId, assetName: 'sku_icon' } : token);
