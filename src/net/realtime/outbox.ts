import { newId } from '../../runtime/base/bytes.ts';
import type { Life } from '../../runtime/life.ts';
import { Category, logger } from '../../runtime/log.ts';
import { every } from '../../runtime/signal.ts';
import type { Connection, RealtimeMessage } from './connection.ts';

const multipleLog = logger('MultipleDeliveryStrategy', Category.MESSAGING);
const individualLog = logger('IndividualDeliveryStrategy', Category.MESSAGING);

/** Without any receipt for so long, everything that waits for one is sent again. */
const confirmationRetryDelayMs = 1000;

interface DeliveryTask {
  readonly message: RealtimeMessage;
  readonly complete: () => void;
  /** REJECTED: the server has not taken it, so that the receipt of a later one does not stand for it. */
  status: 'NEW' | 'REJECTED' | 'CANCELED';
}

/** Without the payload: what players say to each other belongs in no log. */
function taskText(id: string, status: string, { headers }: RealtimeMessage): string {
  const pairs = Object.entries(headers).map((pair) => pair.join(' = '));
  return `Delivery task(id=${id}, status=${status}, message=Message {id = ${headers['message-id'] ?? id}, headers = {${pairs.join(', ')}}})`;
}

export interface DeliverySettings {
  /** INDIVIDUAL: the server confirms each message, in its order. Otherwise a receipt stands for everything before it, too. */
  readonly deliveryStrategyType: 'MULTIPLE' | 'INDIVIDUAL';
  readonly deliveryError?: (kind: 'WRONG_ORDER', detail: string) => void;
}

/** What the server has not confirmed yet. It outlives connections, and is repeated until the receipt comes. */
export class Outbox {
  readonly #tasks = new Map<string, DeliveryTask>();
  #connection: Connection | undefined;
  #heldUntil = 0;
  #waitingSince = 0;

  constructor(
    private readonly life: Life,
    private readonly settings: DeliverySettings = { deliveryStrategyType: 'MULTIPLE' },
  ) {}

  /** Done when the server has it. Once the sender's life ends, it is not repeated any more. */
  async send(sender: Life, message: RealtimeMessage): Promise<void> {
    if (sender.ended) return sender.wait(Promise.resolve());
    if (this.#tasks.size === 0) this.#waitingSince = Date.now();
    let complete = () => {};
    const confirmed = new Promise<void>((resolve) => (complete = resolve));
    const [id, task]: [string, DeliveryTask] = [newId(), { message, complete, status: 'NEW' }];
    this.#tasks.set(id, task);
    if (this.#heldUntil > 0) this.#sendAll(); // what was held goes first: a later receipt stands for it
    else this.#open?.send(message, id);
    try {
      await sender.wait(this.life.wait(confirmed));
    } catch (error) {
      task.status = 'CANCELED';
      throw error;
    }
  }

  /** Sends over this connection until `life` ends. */
  attach(life: Life, connection: Connection): void {
    [this.#connection, this.#heldUntil] = [connection, 0];
    life.own(() => void (this.#connection === connection && (this.#connection = undefined)));
    life.on(connection.messageDelivered, (id) => this.#confirm(id));
    life.on(every(confirmationRetryDelayMs), () => {
      if (Date.now() - this.#waitingSince > confirmationRetryDelayMs) this.#sendAll();
    });
    this.#sendAll();
  }

  /** Everything waits for the next connection. If none comes in time, this one goes on. */
  hold(forMs: number): void {
    this.#heldUntil = Date.now() + forMs;
  }
  get #open(): Connection | undefined {
    return this.#connection?.isConnected && Date.now() >= this.#heldUntil ? this.#connection : undefined;
  }

  reject(id: string): void {
    const task = this.#tasks.get(id);
    if (task?.status === 'NEW') task.status = 'REJECTED';
  }

  #sendAll(): void {
    const connection = this.#open;
    if (!connection) return;
    [this.#heldUntil, this.#waitingSince] = [0, Date.now()];
    for (const [id, task] of this.#tasks) {
      if (task.status === 'CANCELED') this.#tasks.delete(id);
      else {
        task.status = 'NEW';
        connection.send(task.message, id);
      }
    }
  }

  /** One that comes out of its order stands for everything that was sent before, too. */
  #confirm(receipt: string): void {
    const [first] = this.#tasks.keys();
    const isInOrder = this.settings.deliveryStrategyType === 'INDIVIDUAL' && receipt === first;
    if (this.settings.deliveryStrategyType === 'INDIVIDUAL' && first !== undefined && !isInOrder) {
      const detail = `Task with ${receipt} delivered earlier than ${first}`;
      individualLog.error(detail);
      this.settings.deliveryError?.('WRONG_ORDER', detail);
    }
    const log = isInOrder ? individualLog : multipleLog;
    if (!this.#tasks.has(receipt)) return log.warn(`Delivery task with id ${receipt} not present in delivery queue`);
    this.#waitingSince = Date.now();
    for (const [id, { status, message, complete }] of this.#tasks) {
      if (status !== 'REJECTED') this.#tasks.delete(id);
      if (status === 'NEW') {
        complete();
        log.info(`Completed delivery task ${taskText(id, 'COMPLETED', message)}`);
      } else if (status === 'CANCELED') log.warn(`Cannot complete delivery task ${taskText(id, status, message)}`);
      if (id === receipt) return;
    }
  }
}
