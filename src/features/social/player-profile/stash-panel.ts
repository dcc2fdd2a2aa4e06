/** The small window on the stash that stands on the home page. */

import type { SceneNode } from '../../../engine/nodes/node.ts';
import { build, button, counted, holder, sceneView, states } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import type { HomeVisit } from './home.ts';
import type { PlayerProfileModel } from './server.ts';
import { showInSlot, stashAssets } from './stash-items.ts';

const StashPanel = sceneView('PlayersProfile/HomePage/sceneStash.object', {
  panel: states('stashPanel', 'Zero', 'Show'),
  first: holder('slot1'),
  second: holder('slot2'),
  open: counted(button('openStashBtn')),
});

export async function stashPanel(
  host: Host,
  into: SceneNode,
  { stash: items }: PlayerProfileModel,
  { navigation }: HomeVisit,
): Promise<void> {
  const view = await build(host, StashPanel, into);
  host.on(view.open.tapped, () => navigation.requestChangePage('STASH'));
  view.panel.state = 'Zero';
  if (items.length === 0) return;
  const shown = items.filter(({ count }) => count > 0).slice(0, 2);
  await host.get(stashAssets).updateAssets(host, items);
  for (const [i, slot] of [view.first, view.second].entries()) {
    const item = shown[i];
    slot.hidden = !item || !(await showInSlot(host, slot, item));
    if (!slot.hidden) view.panel.state = 'Show';
  }
}
