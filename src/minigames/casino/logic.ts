import { ChipsServer, newChips } from '../../bonus/chips/api.ts';
import { MiniGameInfo, MiniGames, MiniGameServer } from '../../bonus/one-click/api.ts';
import { hasFlag } from '../../framework/feature.ts';
import { aboveAll } from '../../framework/screen/place.ts';
import { orErrorPopup, routeErrorPopup } from '../../framework/toolkit/popups.ts';
import type { BusEvent } from '../../runtime/bus.ts';
import type { Host } from '../../runtime/host.ts';
import { inTurn } from '../../runtime/turns.ts';
import { Baccarat, CasinoBonus, type CasinoIdentifier, type ChipsAndInfoModel, SicBoBonus } from './api.ts';
import { chooseGameType } from './choose-game/type.ts';
import { readCasinoBonusData } from './data.ts';
import { hasTable } from './open-on-demand.ts';
import { type CasinoBonusBlInfoModel, CasinoBonusServer, type GameType } from './server.ts';

/** What differs from table to table. */
interface House {
  readonly additionalChips: (host: Host, model: ChipsAndInfoModel) => void;
  readonly autoShow: (host: Host, model: ChipsAndInfoModel) => void;
  /** A game that the player has left. */
  readonly open: BusEvent<CasinoIdentifier>;
  readonly playAfterMiniGame: BusEvent<CasinoIdentifier>;
  readonly close?: BusEvent<void>;
  /** Nobody can say whether a choice waits. */
  readonly onNoResponse: (host: Host, error: unknown) => Promise<unknown>;
}
const report = async (host: Host, error: unknown) => host.report(error);

const houses: Readonly<Record<GameType, House>> = {
  ROULETTE: {
    additionalChips(host, model) {
      host.publish(CasinoBonus.openWithAdditionalChips, model);
      host.publish(CasinoBonus.addResourceHandler);
    },
    autoShow: (host, model) => host.publish(CasinoBonus.autoShowStart, model),
    open: CasinoBonus.open,
    playAfterMiniGame: CasinoBonus.open,
    close: CasinoBonus.close,
    onNoResponse: (host, error) => routeErrorPopup(aboveAll(host), error), // the open table waits for the answer
  },
  SIC_BO: {
    additionalChips: (host) => host.publish(SicBoBonus.openWithAdditionalChips),
    autoShow: (host, model) => host.publish(SicBoBonus.autoShowStart, model),
    open: SicBoBonus.open,
    playAfterMiniGame: SicBoBonus.playAfterMiniGame,
    close: SicBoBonus.close,
    onNoResponse: report,
  },
  BACCARAT: {
    // Its dealer adds no chips before the player's eyes.
    additionalChips: (host) => host.publish(Baccarat.additionalChipsShowed),
    autoShow: (host, model) => host.publish(Baccarat.autoShowStart, model),
    open: Baccarat.open,
    playAfterMiniGame: Baccarat.open,
    onNoResponse: report,
  },
};

/** Decides when the table of a machine opens, and with what. */
export class CasinoBonusLogic {
  readonly #house: House;
  readonly #machineId: number;
  /** The machine rests, and chips have come to it. One after the other, or a table would open twice. */
  readonly chipsHaveCome;

  constructor(
    private readonly host: Host,
    private readonly identifier: CasinoIdentifier,
    private readonly homeTable: GameType,
  ) {
    this.#house = houses[homeTable];
    this.#machineId = Number(identifier.gameId);
    this.chipsHaveCome = inTurn(host, async () => {
      if (host.get(newChips).hasNewData(this.#machineId)) await this.onAutoShowCasinoBonusStart();
    });
  }

  /** Whether the player may choose a game for the chips of this machine. */
  async hasMiniGame(): Promise<boolean> {
    const { host, identifier } = this;
    if (!hasFlag(host, 'SIC_BO')) return false; // nobody would play the choice
    try {
      const { games } = await host.ask(MiniGameServer.getMiniGameInfos, { type: chooseGameType });
      return (games ?? []).some(({ info }) => MiniGameInfo(info)?.featureId === identifier.gameId);
    } catch (error) {
      if (host.ended) throw error;
      await this.#house.onNoResponse(host, error);
      return false;
    }
  }

  /** The machine has been opened anew. False when no table waits. */
  async onTryToRestoreCasinoBonus(isAsked = false): Promise<boolean> {
    const held = (await this.hasMiniGame()) || (await this.#heldGame());
    if (held === true) await this.#openWithAdditionalChips();
    else if (held) await this.#openGame(held, 'open', isAsked);
    else if (this.#house.close) this.host.publish(this.#house.close);
    return held !== undefined;
  }

  /** The reels have brought chips, and perhaps a game. */
  async onAutoShowCasinoBonusStart(): Promise<void> {
    const { host } = this;
    const chips = host.get(newChips);
    const held = (await this.hasMiniGame()) || (await this.#heldGame());
    if (held === true || held?.round === 0) return this.#openWithAdditionalChips();
    if (held) return this.#openGame(held, 'open'); // the house has given its chips before the first round
    if (!chips.hasNewData(this.#machineId)) return;
    const state = await host.ask(ChipsServer.getState, { machineId: this.#machineId });
    if (!state) return;
    chips.setAverageBet(this.#machineId, state.averageBet);
    const model = await this.#readChips();
    if (!model) return;
    chips.syncData(this.#machineId);
    this.#house.autoShow(host, model);
  }

  /** The player has seen what the house adds. */
  async onCasinoBonusAdditionalChipsShowed(): Promise<void> {
    if (await this.hasMiniGame()) this.host.publish(MiniGames.startByType, { guid: '', gameId: this.#machineId, type: chooseGameType });
    else await this.onGameChosen();
  }

  /** The game is known now. */
  async onGameChosen(): Promise<void> {
    const open = async () => {
      const held = await this.#askForGame();
      if (held) await this.#openGame(held, 'playAfterMiniGame');
      return held !== undefined;
    };
    if (!(await orErrorPopup(this.host, open()))) this.closeTables(); // the player waits at one
  }

  /** Whoever waits at a table may leave it. What they have not chosen or played stays with the server. */
  closeTables(): void {
    for (const { close } of Object.values(houses)) if (close) this.host.publish(close);
  }

  /** The game that waits, whose table is that of the machine or has been chosen. */
  #heldGame(): Promise<CasinoBonusBlInfoModel | undefined> {
    return this.host.attempt(this.#askForGame());
  }
  async #askForGame(): Promise<CasinoBonusBlInfoModel | undefined> {
    const state = await this.host.ask(CasinoBonusServer.getState, { machineId: this.#machineId });
    return state?.guid ? state : undefined;
  }

  async #openGame(
    { gameType = this.homeTable }: CasinoBonusBlInfoModel,
    how: 'open' | 'playAfterMiniGame',
    isAsked = false,
  ): Promise<void> {
    await hasTable(this.host, gameType);
    for (const [other, { close }] of Object.entries(houses)) if (other !== gameType && close) this.host.publish(close);
    this.host.publish(houses[gameType][how], { ...this.identifier, isAsked });
  }

  async #openWithAdditionalChips(): Promise<void> {
    await hasTable(this.host, this.homeTable);
    const model = await orErrorPopup(this.host, this.#readChips());
    if (model) this.#house.additionalChips(this.host, model);
  }

  /** Messages tell only of the chips that come, so the server is asked how many there are. */
  async #readChips(): Promise<ChipsAndInfoModel | undefined> {
    const data = await readCasinoBonusData(this.host, this.identifier.gameId);
    return data && { chips: data.chipsDtoModel, config: data.casinoBonusBlConfigModel };
  }
}
