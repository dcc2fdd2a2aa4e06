/** What players ask about clans. */

import type { SceneNode } from '../../../engine/nodes/node.ts';
import { rulesPage } from '../../../framework/toolkit/info-pages.ts';
import { rows } from '../../../framework/views/rows.ts';
import { build, label, list, sceneView } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';
import { FeatureInfo, infoPages } from '../../shared/feature-info/api.ts';
import { house } from './theme.ts';

const pagesTag = 'clans_info_pages';

export const clanTutorialPages = infoPages(pagesTag, (host) => [
  rulesPage(
    { icon: 'Clans/Navigation/MYCLAN', text: words(host, 'clans_rule_join') },
    { icon: 'ui/coin', text: words(host, 'clans_rule_points') },
    { icon: 'Clans/Navigation/captain', text: words(host, 'clans_rule_captain') },
  ),
]);

export const showQuestions = (host: Host): Promise<void> =>
  host.ask(FeatureInfo.open, { skinId: 'DefaultV2', title: words(host, 'clans_title'), theme: house, staticAssetsTag: pagesTag });

const Questions = sceneView('Clans/Navigation/sceneClansQuestions.object', { questions: list('questions') });
const Question = sceneView('Clans/Navigation/sceneClansQuestion.object', { question: label('questionTxt'), answer: label('answerTxt') });

const questions = ['join', 'points', 'chest', 'captain', 'private', 'leave'] as const;

export async function questionsPage(host: Host, into: SceneNode): Promise<void> {
  const view = await build(host, Questions, into);
  rows(host, view.questions, Question, (row, { id }: { id: string }, me) => {
    row.question.text = words(me, `clans_question_${id}`);
    row.answer.text = words(me, `clans_answer_${id}`);
  }).show(questions.map((id) => ({ id })));
}
