import { at, clock } from '../../runtime/clock.ts';
import { minutes } from '../../runtime/durations.ts';
import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { Signal } from '../../runtime/signal.ts';
import { type HeroGameInfo, HeroGameServer } from './server.ts';

const log = logger('HeroGames', Category.FEATURE);

type Infos = readonly HeroGameInfo[];

/** How long we believe an answer, if no game has cooled down before. */
const believedMs = minutes(5);
const retryMs = 30_000;

/** What the server says of all heroes' games. While somebody listens to `changed`, it is read again whenever it is old. */
export class InfoCache {
  readonly changed = new Signal<Infos>();
  /** The last that we heard, which may be old. */
  known: Infos | undefined;
  #answer: Promise<Infos> | undefined;
  #asked = 0;
  #expiry: Host | undefined;

  constructor(private readonly host: Host) {}

  /** Never an old answer: without the server it fails. */
  read(): Promise<Infos> {
    return (this.#answer ??= this.#ask());
  }

  /** Something has changed the games, or their time is over. */
  async expire(): Promise<void> {
    this.#answer = undefined;
    if (this.changed.used) await this.refresh();
  }

  /** Reads what is old, and tries again later if that fails. */
  async refresh(): Promise<void> {
    try {
      await this.read();
    } catch (error) {
      if (this.host.ended) return;
      log.error('Execute Expiration ---> ', error);
      this.#expireAt(clock.now() + retryMs);
    }
  }

  async #ask(): Promise<Infos> {
    const turn = ++this.#asked;
    try {
      const { games } = await this.host.ask(HeroGameServer.infos);
      if (turn === this.#asked) this.#keep(games);
      return games;
    } catch (error) {
      if (turn === this.#asked) this.#answer = undefined;
      throw error;
    }
  }

  #keep(games: Infos): void {
    this.known = games;
    const now = clock.now();
    const cooledDown = games.filter((game) => game.inCooldown && game.activationTime > now).map(({ activationTime }) => activationTime);
    this.#expireAt(Math.min(now + believedMs, ...cooledDown));
    this.changed.emit(games);
  }

  #expireAt(time: number): void {
    this.#expiry?.end();
    this.#expiry = this.host.child();
    this.#expiry.on(at(time), () => this.expire());
  }
}
