import { ChipsCollected, ChipsServer, newChips, noChips, totalNumberOfChips } from '../../bonus/chips/api.ts';
import { MiniGameInfo, type MiniGameParams, MiniGames, MiniGameServer } from '../../bonus/one-click/api.ts';
import { covered } from '../../framework/popups/waiting.ts';
import { orErrorPopup } from '../../framework/toolkit/popups.ts';
import { Machines } from '../../machine/api.ts';
import { clock } from '../../runtime/clock.ts';
import type { Flow, Host } from '../../runtime/host.ts';
import { insistOn } from '../../runtime/insist.ts';
import { idle } from '../../runtime/turns.ts';
import { Baccarat, CasinoBonus, type CasinoBonusViewDto, SicBoBonus } from './api.ts';
import { chooseGameType } from './choose-game/type.ts';
import { casinoMachine, readCasinoBonusData } from './data.ts';
import { giftTypes } from './gifts/types.ts';
import { CasinoBonusLogic } from './logic.ts';
import { untilListening } from './open-on-demand.ts';
import type { GameType } from './server.ts';
import { chipTray } from './tray.ts';

const topics = { ROULETTE: CasinoBonus, SIC_BO: SicBoBonus, BACCARAT: Baccarat };

/** Milliseconds between two questions for chips. */
const askEveryMs = 60_000;
/** Not every server tells of the chips that spins bring, so it is asked how many there are now. */
async function findNewChips(host: Host, machineId: number, haveCome: () => Promise<void>): Promise<void> {
  const ask = () => host.attempt(host.ask(ChipsServer.getState, { machineId }));
  let known = await ask();
  let askedAt = clock.now();
  host.on(ChipsCollected, (told) => told.machineId === machineId && (known = told));
  host.on(Machines.spinEnded, async () => {
    if (clock.now() < askedAt + askEveryMs) return;
    askedAt = clock.now();
    const before = totalNumberOfChips(known ?? noChips);
    const chips = await ask();
    if (!chips) return;
    known = chips;
    if (totalNumberOfChips(chips) <= before) return;
    host.get(newChips).add(machineId, chips);
    await haveCome();
  });
}

/** What runs in a machine whose chips lead to this table. */
export const collectsChipsFor =
  (gameType: GameType): Flow =>
  async (host) => {
    const spun = idle(host, Machines.spinStarted, Machines.spinEnded);
    const casino = await casinoMachine(host);
    if (casino?.gameType !== gameType) return;
    const { gameId, resourceId } = casino;
    const identifier = { gameId, resourceId };
    const logic = new CasinoBonusLogic(host, identifier, gameType);

    const read = async (): Promise<CasinoBonusViewDto | undefined> => {
      const casinoBonusData = await readCasinoBonusData(host, gameId);
      return casinoBonusData && { identifier, casinoBonusData };
    };
    const showInfo = async () => {
      const dto = await read();
      if (!dto) throw new Error(`The server has no chips, game or settings for the table of machine ${gameId}.`);
      if (dto.casinoBonusData.casinoBonusBlInfoModel.guid || (await logic.hasMiniGame())) await logic.onTryToRestoreCasinoBonus(true);
      else host.publish(topics[gameType].showInfo, dto);
    };
    const onShowInfo = () => orErrorPopup(host, covered(host, showInfo));

    host.on(ChipsCollected, async ({ machineId }) => {
      if (String(machineId) !== gameId) return;
      await spun(host);
      await logic.chipsHaveCome();
    });
    host.start(() => findNewChips(host, Number(gameId), logic.chipsHaveCome));
    for (const { additionalChipsShowed } of Object.values(topics))
      host.on(additionalChipsShowed, () => logic.onCasinoBonusAdditionalChipsShowed());
    const isChoice = (game: MiniGameParams) => String(game.gameId) === gameId && game.type === chooseGameType;
    host.on(MiniGames.finished, (game) => isChoice(game) && logic.onGameChosen());
    host.on(MiniGames.canceled, (game) => isChoice(game) && logic.closeTables());
    chipTray(host, identifier, onShowInfo);

    await untilListening(host, gameType);
    /** What the house has given to those who have played their last chip. */
    const playGifts = async () => {
      for (const type of Object.values(giftTypes)) {
        const held = await insistOn(host, host.ask(MiniGameServer.getMiniGameInfos, { type }));
        const found = held?.games?.find(({ info }) => MiniGameInfo(info)?.featureId === gameId);
        if (found) return host.publish(MiniGames.startByGuid, { guid: found.gameId, gameId: Number(gameId), type });
      }
    };
    host.on(Machines.moduleMinigame, ({ isActive }) => !isActive && playGifts());

    const first = await host.attempt(read());
    if (first && gameType === 'ROULETTE') host.publish(CasinoBonus.initView, first);
    if (!(await host.attempt(logic.onTryToRestoreCasinoBonus()))) await playGifts();
  };
