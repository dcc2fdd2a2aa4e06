import { operators } from '../../../stand-in/operators.ts';
import { keeps } from '../../../stand-in/player.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { isRegular } from '../../shared/in-app-messages/stand-in.ts';
import { SatisfactionServer } from './server.ts';

export const feedbackOf = keeps('feedback', () => ({ given: {} as Record<string, object>, reviewStartedAt: 0 }));

const ratings = [1, 2, 3, 4, 5];
const images = {
  featureImage: 'bubble',
  thankYouImage: 'heart',
  ...Object.fromEntries(ratings.map((id) => [`option${id}Image`, `face-${id}`])),
};

export const sampleSurvey = {
  assetId: 'survey',
  feature: 'lobby',
  question: 'survey_question',
  submitButtonText: 'survey_submit',
  thankYouText: 'survey_thanks',
  commonReasons: ['machines', 'bonuses', 'look', 'speed'].map((reason) => `survey_reason_${reason}`),
  options: ratings.map((id) => ({
    id,
    text: `survey_rating_${id}`,
    followUpQuestion: id > 3 ? 'survey_best' : 'survey_better',
    asksForReview: id === 5,
  })),
};

operators({
  assets: { survey: Object.entries(images).map(([name, image]) => ({ name, kind: 'TEXT', data: `SatisfactionBox/${image}` })) },
  messages: [
    (player) => ({
      id: 'survey',
      priority: 5,
      triggers: isRegular(player) ? ['COLLECT_SPECIAL_BONUS'] : [],
      data: { type: 'SATISFACTION_BOX', ...sampleSurvey },
    }),
  ],
});

export const satisfactionStandIn = standIn(SatisfactionServer, {
  saveFeedback: (player, { id, feedback }) => (feedbackOf(player).given[id] = feedback),
  reviewStarted: (player, { timestamp }) => ({ timestamp: (feedbackOf(player).reviewStartedAt = timestamp) }),
});
