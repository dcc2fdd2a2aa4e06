/** Spins that may be bought or played, one after the other. */

import { type Host, perSession } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { Refused, Unreachable } from '../../runtime/server.ts';
import { Signal } from '../../runtime/signal.ts';
import { isKnownType } from './model.ts';
import { DoubleMgapServer, MgapPlayAvailable, MgapPurchaseAvailable, type PlayAvailable, type PurchaseAvailable } from './server.ts';

const log = logger('MgapService', Category.FEATURE);

type Next = { readonly play: PlayAvailable } | { readonly purchase: PurchaseAvailable };

/** For the support. */
export const getTroubleshootInfo = (offer: PurchaseAvailable): string[] => [
  'MGAP',
  `Type: ${offer.gameType}`,
  `Purchase enabled: ${offer.purchaseEnabled}`,
  `Configuration group Id: ${offer.configurationGroupId}`,
  `Source transaction ticket: ${offer.sourceTransactionTicket}`,
];

/** `UNKNOWN`: the server couldn't be asked, and may well have the game. */
type GameState = 'OPEN' | 'OVER' | 'UNKNOWN';

/** Something else instead of an answer that the server refuses, or that doesn't come. */
async function orElse<R, const E>(work: Promise<R>, fallback: E): Promise<R | E> {
  try {
    return await work;
  } catch (error) {
    if (error instanceof Refused || error instanceof Unreachable) return fallback;
    throw error;
  }
}

const newGame = { previousSpinWinAmounts: [], maxAvailableSpins: 2, reelsType: '' };

class LuckySpins {
  readonly arrived = new Signal();
  /** The wins of the spins that have been played. */
  previousSpinWinAmounts: readonly number[] = newGame.previousSpinWinAmounts;
  maxAvailableSpins = newGame.maxAvailableSpins;
  reelsType = newGame.reelsType;
  /** The offer that is being shown has been paid, or may yet be. */
  isBought = false;
  #plays: PlayAvailable[] = [];
  #purchases: PurchaseAvailable[] = [];
  #current: PlayAvailable | undefined;

  subscribeForMessages(host: Host): void {
    log.info('Subscribe on messages with Gems MGAP (new flow v3)');
    host.on(MgapPurchaseAvailable, (offer) => this.#addPurchase(offer));
    host.on(MgapPlayAvailable, (game) => this.#addPlay(game));
  }

  #addPlay(game: PlayAvailable): void {
    log.info(`Received play available message with miniGameID: ${game.miniGameId}`);
    if (!isKnownType(game.gameType) || this.#isKnown(game)) return;
    this.#plays.push(game);
    this.#tellAdded('PLAY');
  }
  #isKnown({ miniGameId }: PlayAvailable): boolean {
    return [...this.#plays, this.#current].some((known) => known?.miniGameId === miniGameId);
  }

  /** A game that the player was taken away from. */
  onPlayRestored(game: PlayAvailable): void {
    if (this.#isKnown(game)) return;
    this.#plays.push(game);
    this.#tellAdded('restored PLAY');
  }
  /** An offer that they have missed. */
  onPurchaseRestored(offer: PurchaseAvailable): void {
    const fields = (['gameType', 'configurationGroupId', 'paymentPageTypeId'] as const).map((name) => `${name}: ${offer[name]}`);
    log.info(`Received purchase restored available message with\n${' '.repeat(12)}${fields.join(`,\n${' '.repeat(12)}`)}`);
    this.#addPurchase(offer, 'restored PURCHASE');
  }
  #addPurchase(offer: PurchaseAvailable, name = 'PURCHASE'): void {
    this.#purchases.push(offer);
    this.#tellAdded(name);
  }
  #tellAdded(name: string): void {
    log.info(`Added ${name} message to queue, queue sizes - plays: ${this.#plays.length}, purchases: ${this.#purchases.length}`);
    this.arrived.emit();
  }

  /** The game that is being played. */
  get current(): PlayAvailable | undefined {
    return this.#current;
  }
  /** A game waits to be played. */
  get hasPlay(): boolean {
    return this.#plays.length > 0;
  }
  /** The game that is played from now on: the first that waits, or the first of one type. */
  takePlay(gameType?: string): PlayAvailable | undefined {
    const game = this.#plays.find((one) => gameType === undefined || one.gameType === gameType);
    if (!game) return undefined;
    this.#plays = this.#plays.filter((one) => one !== game);
    return (this.#current = game);
  }
  /** What the player holds already comes before what they could buy. */
  next(): Next | undefined {
    const play = this.takePlay();
    if (play) return { play };
    const purchase = this.#purchases.shift();
    return purchase && { purchase };
  }
  /** The next one may come, however this one has ended. */
  messageProcessingCompleted(): void {
    this.#current = undefined;
    this.isBought = false;
    this.arrived.emit();
  }

  /** How far the game is, as far as the server tells. */
  async getState(host: Host): Promise<GameState> {
    if (!this.#current) return 'OVER';
    const { miniGameId } = this.#current;
    Object.assign(this, newGame);
    const state = await orElse(host.ask(DoubleMgapServer.getState, { miniGameId }), 'UNKNOWN');
    if (state === 'UNKNOWN') return state;
    Object.assign(this, state);
    return state ? 'OPEN' : 'OVER';
  }
}
export const luckySpins = perSession(() => new LuckySpins());

/** What each icon pays, the best first; empty when that can't be read. */
export const getMultipliers = async (host: Host) => (await orElse(host.ask(DoubleMgapServer.getMultipliers), undefined))?.multipliers ?? [];
