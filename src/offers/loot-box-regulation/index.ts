import type { SceneNode } from '../../engine/nodes/node.ts';
import { feature } from '../../framework/feature.ts';
import { fill } from '../../framework/screen/outlets.ts';
import { type LootBoxAlignment, LootBoxOutlets } from '../../framework/toolkit/regulation.ts';
import { build, button, holder, sceneView, states } from '../../framework/views/view.ts';
import { IBrowser } from '../../runtime/browser.ts';
import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { text } from '../../runtime/record.ts';
import { config } from '../../runtime/settings.ts';

const log = logger('LootBoxRegulationProcessor', Category.FEATURE);

const Regulation = config({ LOOT_BOX_REGULATION_URL: text });
const sides = Object.keys(LootBoxOutlets) as LootBoxAlignment[];
const Mark = sceneView('LootBoxRegulation/sceneLootBoxRegulation.object', {
  mark: button('lootBoxBtn'),
  side: states('lootBoxSide', ...sides),
  tooltip: holder('lootBoxTooltip'),
  link: button('lootBoxLink'),
});

async function showMark(host: Host, node: SceneNode, side: LootBoxAlignment): Promise<void> {
  const view = await build(host, Mark, node);
  const address = host.get(Regulation).LOOT_BOX_REGULATION_URL;
  view.side.state = side;
  view.link.visible = address !== '';
  host.on(view.mark.tapped, () => void (view.tooltip.visible = !view.tooltip.visible));
  host.on(view.link.tapped, () => {
    try {
      host.get(IBrowser).browseUri(address);
    } catch (error) {
      log.error("Can't open loot box regulation URL", error);
    }
  });
}

export default feature({
  always: sides.map((side) => fill(LootBoxOutlets[side], (host, node) => showMark(host, node, side))),
});
