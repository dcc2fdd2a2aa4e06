/** Club points where other features have room for them. */
import type { SceneNode } from '../../../../engine/nodes/node.ts';
import { RollingNumber } from '../../../../framework/rolling-number.ts';
import { build, label, sceneView, states } from '../../../../framework/view.ts';
import type { Host } from '../../../../runtime/host.ts';
import { commas, words } from '../../../../runtime/words.ts';
import { club } from '../club.ts';
import { classAt, classes } from '../look.ts';
import { getArenaRuleByRuleType, glimClub } from './glim-club.ts';

const Balance = sceneView('GlimClub/TopBar/sceneBalance.object', { points: label('clubPointsTxt') });
const PurchasePoints = sceneView('GlimClub/TopBar/scenePurchasePoints.object', {
  crest: states('classesContainer', ...classes),
  text: label('purchasePointsTxt'),
});

/** The points on the club's bar. */
export async function clubBalance(host: Host, into: SceneNode): Promise<void> {
  const { pointsBar } = await host.ask(club);
  const { points } = await build(host, Balance, into);
  const shown = new RollingNumber(points, pointsBar.points, (now) => (points.text = commas(Math.round(now))));
  host.on(host.get(club).changed, (info) => void (shown.goal = info.pointsBar.points));
}

/** What the club gives for a purchase. */
export async function purchasePoints(host: Host, into: SceneNode): Promise<void> {
  const { value } = getArenaRuleByRuleType(await host.ask(glimClub), 'POINTS_PER_DOLLAR');
  if (value === 0) return;
  const { status } = await host.ask(club);
  const view = await build(host, PurchasePoints, into);
  view.crest.state = classAt(status.currentLevel);
  view.text.text = words(host, 'glimClub_purchase_points', value);
}
