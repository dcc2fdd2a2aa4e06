import type { SceneNode } from '../../../../engine/nodes/node.ts';
import { build, label, sceneView, states } from '../../../../framework/view.ts';
import type { Host } from '../../../../runtime/host.ts';
import { words } from '../../../../runtime/words.ts';
import { club } from '../club.ts';
import { classAt, classes } from '../look.ts';
import { getArenaRuleByRuleType, glimClub } from './glim-club.ts';

const PurchasePoints = sceneView('GlimClub/TopBar/scenePurchasePoints.object', {
  crest: states('classesContainer', ...classes),
  text: label('purchasePointsTxt'),
});

/** What the club gives for a purchase. */
export async function purchasePoints(host: Host, into: SceneNode): Promise<void> {
  const { value } = getArenaRuleByRuleType(await host.ask(glimClub), 'POINTS_PER_DOLLAR');
  if (value === 0) return;
  const { status } = await host.ask(club);
  const view = await build(host, PurchasePoints, into);
  view.crest.state = classAt(status.currentLevel);
  view.text.text = words(host, 'glimClub_purchase_points', value);
}
