import { anything, flag, int, list, must, num, type Of, or, text } from '../../../runtime/record.ts';
import { post, server } from '../../../runtime/server.ts';

const Option = {
  /** The rating. */
  id: int,
  text,
  followUpQuestion: text,
  /** Before the common ones. */
  reasons: list(text),
  /** Whoever chooses it is asked for a review in the store. */
  asksForReview: flag,
};
export type SurveyOption = Of<typeof Option>;

export const InAppData = {
  assetId: must(text),
  feature: text,
  question: must(text),
  submitButtonText: text,
  thankYouText: text,
  commonReasons: list(text),
  options: list(Option),
};
export type InAppData = Of<typeof InAppData>;

export const SatisfactionBoxSettings = {
  popupQuestionAutoCloseTimeSec: or(num, 60),
  popupFollowUpQuestionAutoCloseTimeSec: or(num, 60),
  popupSkipFeedbackButtonDelayTimeSec: or(num, 2),
};
export type SatisfactionBoxSettings = Of<typeof SatisfactionBoxSettings>;

const Feedback = {
  feature: text,
  question: text,
  rating: int,
  fu_question: text,
  fu_answers: list(text),
  isSkipped: flag,
  isExpired: flag,
};

export const SatisfactionServer = server('stage_data:user_messages_server_path', {
  saveFeedback: post('{id}/feedback', { id: must(text), feedback: Feedback }, anything),
  reviewStarted: post('review/started', { timestamp: int }, anything),
});
