/** Pictures of the operators in place of the scene's own, by the names in the game type's dynamic asset. Icons have those of their states, such as "icon3". */

import type { SceneNode } from '../../engine/nodes/node.ts';
import { PictureHolder } from '../../framework/views/pictures.ts';
import { optionalAsset } from '../../runtime/assets/dynamic-assets.ts';
import type { Host } from '../../runtime/host.ts';

export const doubleMiniGameAssets = {
  BACKGROUND_IMAGE: 'background',
  MACHINE_IMAGE: 'machine',
  SPIN_BUTTON_IMAGE: 'spin_button',
  SPIN_RESULT_PANEL_IMAGE: 'spin_result_panel',
  BUY_IMAGE: 'buy',
  BUY_BUTTON_TEXT: 'buy_text',
  SPIN_IMAGE: 'spin',
  REWARD_POPUP_BACKGROUND_IMAGE: 'reward_background',
  REWARD_POPUP_HEADER_IMAGE: 'reward_header',
} as const;

/** Shows a picture in a node as soon as it has come. Until then, and without one, the node shows what its scene has there. */
export type ShowImage = (name: string, into: SceneNode) => void;

export function dynamicImages(host: Host, assetTag: string | undefined): ShowImage {
  const loading = assetTag === undefined ? Promise.resolve(undefined) : optionalAsset(host, assetTag);
  const holders = new Map<SceneNode, PictureHolder>();
  return (name, into) => {
    const holder = holders.get(into) ?? new PictureHolder(host, into, 'fit');
    holders.set(into, holder);
    holder.picture = ''; // the last picture would tell of another icon
    host.start(async () => holder.load((await host.wait(loading))?.media(name)));
  };
}
