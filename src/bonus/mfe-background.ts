import type { SceneNode } from '../engine/nodes/node.ts';
import { bindImage } from '../framework/views/dynamic-art.ts';
import { PictureHolder } from '../framework/views/pictures.ts';
import type { Host } from '../runtime/host.ts';
import { text } from '../runtime/record.ts';
import { config } from '../runtime/settings.ts';
import type { BonusGameStartData } from './api.ts';

/** The dynamic asset whose pictures `START_BG` and `MAIN_BG` lie behind games that are played as a reward. */
const Backgrounds = config({ MFE_BONUS_BACKGROUNDS: text });

/** The nodes with which scenes bring a ground of their own: beside "main_bg_static", another one comes into "main_bg_dynamic". */
const grounds = { START_BG: 'start_bg', MAIN_BG: 'main_bg' };

/** Away from its machine a game may lie on another ground. Without one, or until it has come, its own stays. */
export async function showMfeBackgrounds(host: Host, { launchMode }: BonusGameStartData, scenes: readonly SceneNode[]): Promise<void> {
  if (launchMode !== 'MFE_BONUS') return;
  const assetId = host.get(Backgrounds).MFE_BONUS_BACKGROUNDS;
  if (!assetId) return;
  const nodes = Object.entries(grounds).flatMap(([assetName, id]) =>
    scenes.flatMap((scene) => {
      const node = scene.find(`${id}_dynamic`) ?? scene.find(id);
      return node ? [{ assetName, node, own: scene.find(`${id}_static`) }] : [];
    }),
  );
  await Promise.all(
    nodes.map(async ({ assetName, node, own }) => {
      const hasCome = await bindImage(host, { assetId, assetName }, new PictureHolder(host, node));
      if (hasCome && own) own.state = 'hide';
    }),
  );
}
