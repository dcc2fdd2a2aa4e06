/** Players write to a partner's people, who answer a little later. */

import { clock } from '../../src/runtime/clock.ts';
import { Denied } from '../server/request.ts';

/** A text in the player's language, with the values in its places. What is no key stays as it is. */
export type Say = (key: string, ...values: readonly (string | number)[]) => string;

export interface Message {
  readonly from: 'player' | 'support';
  /** Of the support it is the key of a text, and `values` are in its places. */
  readonly text: string;
  readonly values?: readonly (string | number)[];
  readonly at: number;
}

const answerMs = 3000;
const longest = { text: 1000, messages: 100 };

export function write(messages: Message[], text: unknown, answer: Pick<Message, 'text' | 'values'>): void {
  const said = typeof text === 'string' ? text.trim() : '';
  if (!said || said.length > longest.text) throw new Denied(400, `A message has 1 to ${longest.text} letters.`);
  messages.push({ from: 'player', text: said, at: clock.now() }, { from: 'support', ...answer, at: clock.now() + answerMs });
  messages.splice(0, messages.length - longest.messages);
}

/** Answers that are still being written are not told yet. */
export const saidIn = (messages: readonly Message[], say: Say) =>
  messages
    .filter(({ at }) => at <= clock.now())
    .map(({ from, text, values = [] }) => ({ from, text: from === 'player' ? text : say(text, ...values) }));
