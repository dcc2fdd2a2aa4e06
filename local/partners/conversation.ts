/** Players write to a partner's people, who answer a little later. */
import { clock } from '../../src/runtime/clock.ts';
import { Denied } from '../server/request.ts';

export interface Message {
  readonly from: 'player' | 'support';
  readonly text: string;
  readonly at: number;
}

const answerMs = 3000;
const longest = { text: 1000, messages: 100 };

export function write(messages: Message[], text: unknown, answer: string): void {
  const said = typeof text === 'string' ? text.trim() : '';
  if (!said || said.length > longest.text) throw new Denied(400, `A message has 1 to ${longest.text} letters.`);
  messages.push({ from: 'player', text: said, at: clock.now() }, { from: 'support', text: answer, at: clock.now() + answerMs });
  messages.splice(0, messages.length - longest.messages);
}

/** Answers that are still being written are not told yet. */
export const saidIn = (messages: readonly Message[]): Message[] => messages.filter(({ at }) => at <= clock.now());
