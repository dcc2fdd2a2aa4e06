import { Category, logger } from '../runtime/log.ts';
import type { IGlimmerbayMessagingService, Message, Replay } from '../runtime/server.ts';
import { type Disposable, Signal } from '../runtime/signal.ts';
import type { RealtimeMessage } from './realtime/connection.ts';

const log = logger('Messaging', Category.MESSAGING);
const kept = 100;
export const typeHeader = 'Message-Entity-Type';
export const confirmationHeader = 'Requires-Confirmation';

/** What is wrong with the envelope of a message. One that says at least what it is, is heard all the same. */
function faultsOf(headers: RealtimeMessage['headers']): string[] {
  const [asks, type] = [headers[confirmationHeader], headers[typeHeader]];
  return [
    asks === undefined && `Missing required header ${confirmationHeader}`,
    asks !== undefined && !/^(true|false)$/i.test(asks) && `Unexpected header value type for ${confirmationHeader}. Expected Bool.`,
    type === undefined && `Missing required header ${typeHeader}`,
    type === '' && `Empty header value type for ${typeHeader}`,
  ].filter((fault) => fault !== false);
}

/** The messages of one type. The last ones are kept for listeners who come later. */
class Topic {
  readonly #signal = new Signal<Message>();
  readonly #said: Message[] = [];
  /** The newest so many have been heard by nobody. */
  #unheard = 0;

  tell(message: Message): void {
    this.#said.splice(0, this.#said.push(message) - kept);
    if (!this.#signal.used) this.#unheard++;
    this.#signal.emit(message);
  }

  add(listener: (message: Message) => void, replay: Replay): Disposable {
    const count = { UNHEARD: this.#unheard, REPLAY_LAST: 1, REPLAY_ALL: kept }[replay];
    this.#unheard = 0;
    const subscription = this.#signal.add(listener);
    if (count > 0) this.#said.slice(-count).forEach((message) => listener(message));
    return subscription;
  }
}

/** Gives what the server says to those who listen for its type. */
export class Messaging implements IGlimmerbayMessagingService {
  readonly #topics = new Map<string, Topic>();

  constructor(private readonly link: { readonly isConnected: boolean }) {}

  get isConnected(): boolean {
    return this.link.isConnected;
  }

  on(type: string, listener: (message: Message) => void, replay: Replay = 'REPLAY_ALL'): Disposable {
    return this.#topic(type).add(listener, replay);
  }

  hear({ headers, body }: RealtimeMessage): void {
    const type = headers[typeHeader];
    for (const fault of faultsOf(headers)) log.log(type ? 'WARN' : 'ERROR', fault);
    if (!type) return;
    try {
      this.#topic(type).tell({ messageId: headers['message-id'] ?? '', messageType: type, payload: JSON.parse(body || 'null') });
    } catch (error) {
      log.error(`The message ${type} cannot be read`, error);
    }
  }

  #topic(type: string): Topic {
    const topic = this.#topics.get(type) ?? new Topic();
    this.#topics.set(type, topic);
    return topic;
  }
}
