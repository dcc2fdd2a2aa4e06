import { perSession } from '../../../runtime/host.ts';
import { live } from '../../../runtime/live.ts';
import { Category, logger } from '../../../runtime/log.ts';
import type { Watchable } from '../../../runtime/observable.ts';
import { Signal } from '../../../runtime/signal.ts';
import { EMPTY, isEmpty, type RollerWinsInfo } from './model.ts';
import { type RollerWinsChallenge, RollerWinsChanged, RollerWinsServer } from './server.ts';
import { tilesCount } from './theme.ts';

export const log = logger('RollerWins', Category.FEATURE);

/** `PROGRESSED`: by spins, or by a payment that has come. */
export type RollerWinsUpdateReason = 'EXPIRED' | 'COMPLETED' | 'PROGRESSED';

/** The challenge that arena and widget show, and why it has changed. */
export class RollerWinsStorage {
  readonly updated = new Signal<RollerWinsUpdateReason>();
  /** The feature ends, so the arena must, too. */
  readonly closeRequested = new Signal();
  /** The challenge whose throw was paid for when the player last left the arena. */
  leftBought = '';
  #model = EMPTY;

  get model(): RollerWinsInfo {
    return this.#model;
  }
  update(model: RollerWinsInfo, reason: RollerWinsUpdateReason): void {
    if (model === this.#model) return;
    this.#model = model;
    this.updated.emit(reason);
  }
  /** It stays, so that the player can look at it. */
  expire(): void {
    this.update({ ...this.#model, isExpired: true }, 'EXPIRED');
  }
  complete(): void {
    this.#model = EMPTY;
    this.updated.emit('COMPLETED');
  }
}
export const storage = perSession(() => new RollerWinsStorage());

export const watched = (store: RollerWinsStorage): Watchable<RollerWinsInfo> => ({
  watch(life, see) {
    life.on(store.updated, () => see(store.model));
    see(store.model);
  },
});

const infoFrom = (challenge: RollerWinsChallenge | undefined): RollerWinsInfo =>
  challenge ? { ...challenge, tilesCount: challenge.tilesCount || Math.max(tilesCount, challenge.tiles.length), isExpired: false } : EMPTY;
/** The challenge as the server has it. */
export const challenge = live(
  { ask: async (host) => infoFrom((await host.ask(RollerWinsServer.getChallenge)).challenge) },
  {
    movedBySpins: true,
    movedByPurchases: true,
    isNone: isEmpty,
    follow: (now, session) => session.on(RollerWinsChanged, (told) => now.set(infoFrom(told))),
  },
);
