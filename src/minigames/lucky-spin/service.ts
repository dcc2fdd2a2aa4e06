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

/** Nothing instead of an answer that the server refuses, or that doesn't come. */
async function orNothing<R>(work: Promise<R>): Promise<R | undefined> {
  try {
    return await work;
  } catch (error) {
    if (error instanceof Refused || error instanceof Unreachable) return undefined;
    throw error;
  }
}

export class LuckySpins {
  readonly arrived = new Signal();
  /** The wins of the spins that have been played. */
  previousSpinWinAmounts: readonly number[] = [];
  maxAvailableSpins = 2;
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
    if (!isKnownType(game.gameType) || [...this.#plays, this.#current].some((known) => known?.miniGameId === game.miniGameId)) return;
    this.#plays.push(game);
    this.#tellAdded('PLAY');
  }

  /** A game that the player was taken away from. */
  onPlayRestored(game: PlayAvailable): void {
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
  /** The game that is played from now on. */
  takePlay(): PlayAvailable | undefined {
    const game = this.#plays.shift();
    if (game) this.#current = game;
    return game;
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
    this.arrived.emit();
  }

  /** Answers whether there is a game, and how far it is could be read. */
  async getState(host: Host): Promise<boolean> {
    if (!this.#current) return false;
    const { miniGameId } = this.#current;
    Object.assign(this, { previousSpinWinAmounts: [], maxAvailableSpins: 2 });
    const state = await orNothing(host.ask(DoubleMgapServer.getState, { miniGameId }));
    if (state) Object.assign(this, state);
    return state !== undefined;
  }
}
export const luckySpins = perSession(() => new LuckySpins());

/** What each icon pays, the best first; empty when that can't be read. */
export const getMultipliers = async (host: Host) => (await orNothing(host.ask(DoubleMgapServer.getMultipliers)))?.multipliers ?? [];
