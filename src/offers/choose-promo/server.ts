import { endsIn, flag, int, list, maybe, must, type Of, or, text } from '../../runtime/record.ts';
import { get, post, server } from '../../runtime/server.ts';

const Choice = {
  id: must(text),
  /** Texts or their keys. */
  title: text,
  line: text,
  picture: text,
};
export type Choice = Of<typeof Choice>;

const Poll = {
  pollId: must(text),
  choicesLimit: or(int, 1),
  hasVoted: flag,
  choices: list(Choice),
  /** The address of the picture behind them. */
  background: text,
  /** Some polls have no end. */
  endsAt: or(endsIn, Infinity),
};
export type Poll = Of<typeof Poll>;

export const PromoServer = server('stage_data:choose_promo_service_path', {
  poll: get('poll', {}, { poll: maybe(Poll) }),
  vote: post('vote', { pollId: must(text), choiceIds: list(text), isMascotChoice: flag }, {}, { isRepeatable: true }),
});
