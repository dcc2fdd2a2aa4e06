import { SceneNode } from '../../engine/nodes/node.ts';
import { showOverlay } from '../../framework/popups/waiting.ts';
import { Screen } from '../../framework/screen/screen.ts';
import { onResize } from '../../framework/views/nodes.ts';
import { back } from '../../framework/views/view.ts';
import type { Host } from '../../runtime/host.ts';
import { stories } from '../../stand-in/story.ts';
import { showRewards, SkuId, skuOf } from './api.ts';

const sample = { amount: 3, durationSec: 7200, multiplier: 1.25, stars: 4 };

/** Every kind of item, as a tile. */
async function allKinds(host: Host): Promise<void> {
  const { flights } = host.get(Screen);
  showOverlay(host, { overlay: 'fade' });
  const kinds = Object.values(SkuId);
  const cells = kinds.map(() => host.own(new SceneNode(flights.game)));
  for (const cell of cells) flights.add(cell);
  const stand = () => {
    const columns = flights.width > flights.height ? 16 : 7;
    const size = flights.width / columns;
    cells.forEach((cell, i) => {
      cell.place(((i % columns) + 0.5) * size, (Math.floor(i / columns) + 0.6) * size * 1.15, 140, 156);
      cell.scale = size / 146;
    });
  };
  stand();
  onResize(host, flights, stand);
  const tiles = kinds.map((skuId, i) => showRewards(host, cells[i]!, [skuOf(skuId, sample)], { isDescribed: true }));
  await Promise.all([...tiles, host.next(back)]);
}

export default stories({}, { allKinds: { opens: allKinds, sees: 'skuIcon' } });
