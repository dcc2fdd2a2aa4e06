/** What the club adds to what other features sell and play. */

import type { SceneNode } from '../../../../engine/nodes/node.ts';
import { build, label, sceneView, states } from '../../../../framework/views/view.ts';
import type { Host } from '../../../../runtime/host.ts';
import { words } from '../../../../runtime/words.ts';
import { club, isInClub, percentOf } from '../club.ts';
import { classAt, classes } from '../theme.ts';
import { getArenaRuleByRuleType, glimClub } from './glim-club.ts';

const parts = { crest: states('classesContainer', ...classes), text: label('noteTxt') };
const Line = sceneView('GlimClub/TopBar/sceneNote.object', parts);
const Badge = sceneView('GlimClub/TopBar/sceneBadge.object', parts);

async function showNote(host: Host, into: SceneNode, scene: typeof Line, text: string): Promise<void> {
  const { status } = await host.ask(club);
  const view = await build(host, scene, into);
  view.crest.state = classAt(status.currentLevel);
  view.text.text = text;
}

export async function purchasePoints(host: Host, into: SceneNode): Promise<void> {
  const { value } = getArenaRuleByRuleType(await host.ask(glimClub), 'POINTS_PER_DOLLAR');
  if (value > 0) await showNote(host, into, Line, words(host, 'glimClub_purchase_points', value));
}

export async function lottoBenefit(host: Host, into: SceneNode): Promise<void> {
  const info = await host.ask(club);
  const percent = percentOf(info, 'TIME_BONUS');
  if (isInClub(info) && percent > 0) await showNote(host, into, Badge, `+${percent}%`);
}
