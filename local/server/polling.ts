import { randomUUID } from 'node:crypto';
import type { Link, Wire } from './realtime.ts';

const held = 25_000; // ms that a question waits for news

/** A realtime connection of plain requests: one waits here for news, others bring what the player says. */
class Poll implements Wire {
  link: Link | undefined;
  #news: Buffer[] = [];
  #answer: ((news: Buffer | undefined) => void) | undefined;

  constructor(private readonly closed: () => void) {}

  send(bytes: Buffer): void {
    this.#news.push(bytes);
    this.#tell();
  }

  close(): void {
    this.#answer?.(undefined);
    this.closed();
  }

  /** What is new, as soon as there is something; `undefined` at the end. */
  next(): Promise<Buffer | undefined> {
    this.#answer?.(Buffer.alloc(0)); // somebody asks anew, so the last one has gone
    return new Promise((resolve) => {
      const timer = setTimeout(() => this.#answer?.(Buffer.alloc(0)), held);
      this.#answer = (news) => {
        clearTimeout(timer);
        this.#answer = undefined;
        resolve(news);
      };
      this.#tell();
    });
  }

  #tell(): void {
    if (!this.#answer || this.#news.length === 0) return;
    const news = Buffer.concat(this.#news);
    this.#news = [];
    this.#answer(news);
  }
}

export class Polling {
  readonly #polls = new Map<string, Poll>();

  constructor(private readonly open: (ticket: string, wire: Wire) => Link | undefined) {}

  /** Answers with bytes, or with nothing when there is no such connection (any more). */
  async answer(id: string, ticket: string, said: Buffer | undefined): Promise<Buffer | undefined> {
    if (id === 'open') return this.#begin(ticket);
    const poll = this.#polls.get(id);
    if (said) poll?.link?.hear(said);
    const news = said ? Buffer.alloc(0) : await poll?.next();
    return poll && news;
  }

  #begin(ticket: string): Buffer | undefined {
    const id = randomUUID();
    const poll = new Poll(() => this.#polls.delete(id));
    poll.link = this.open(ticket, poll);
    if (!poll.link) return undefined;
    this.#polls.set(id, poll);
    return Buffer.from(id);
  }
}
