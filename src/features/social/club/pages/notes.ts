/** What the club adds, in a line beside what other features sell and play. */
import type { SceneNode } from '../../../../engine/nodes/node.ts';
import { build, label, sceneView, states } from '../../../../framework/view.ts';
import type { Host } from '../../../../runtime/host.ts';
import { words } from '../../../../runtime/words.ts';
import { club, isInClub, percentOf } from '../club.ts';
import { classAt, classes } from '../look.ts';
import { getArenaRuleByRuleType, glimClub } from './glim-club.ts';

const Note = sceneView('GlimClub/TopBar/sceneNote.object', {
  crest: states('classesContainer', ...classes),
  text: label('noteTxt'),
});

async function showNote(host: Host, into: SceneNode, text: string): Promise<void> {
  const { status } = await host.ask(club);
  const view = await build(host, Note, into);
  view.crest.state = classAt(status.currentLevel);
  view.text.text = text;
}

export async function purchasePoints(host: Host, into: SceneNode): Promise<void> {
  const { value } = getArenaRuleByRuleType(await host.ask(glimClub), 'POINTS_PER_DOLLAR');
  if (value > 0) await showNote(host, into, words(host, 'glimClub_purchase_points', value));
}

export async function lottoBenefit(host: Host, into: SceneNode): Promise<void> {
  const info = await host.ask(club);
  const percent = percentOf(info, 'TIME_BONUS');
  if (percent > 0) await showNote(host, into, words(host, isInClub(info) ? 'glimClub_lotto_inside' : 'glimClub_lotto_outside', percent));
}
