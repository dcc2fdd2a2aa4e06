import { ChipsServer } from '../../bonus/chips/api.ts';
import { resourceIdOf } from '../../bonus/one-click/api.ts';
import { openMachine } from '../../machine/api.ts';
import type { Host } from '../../runtime/host.ts';
import { live } from '../../runtime/live.ts';
import { gameSettings } from '../../runtime/server/game-settings.ts';
import type { CasinoBonusData, CasinoIdentifier } from './api.ts';
import { casinoMachines, CasinoBonusServer, CasinoSettings, type GameType } from './server.ts';

/** Which machines have a casino bonus. */
const casinoSettings = live({ ask: (host: Host) => host.ask(gameSettings('CASINO_BONUS', CasinoSettings)) });

/** The machines with a casino bonus, and the table to which the chips of each lead. */
export async function tablesByMachine(host: Host): Promise<Readonly<Record<number, GameType>>> {
  const known = await host.ask(casinoSettings);
  if (!known || Object.keys(known.machines).length === 0) return casinoMachines;
  return Object.fromEntries(Object.entries(known.machines).map(([machine, { gameType }]) => [machine, gameType]));
}

/** The open machine, if its chips lead to a table. */
export async function casinoMachine(host: Host): Promise<(CasinoIdentifier & { readonly gameType: GameType }) | undefined> {
  const [{ machine }, tables] = await Promise.all([openMachine(host), tablesByMachine(host)]);
  const gameType = tables[machine];
  return gameType && { gameId: String(machine), resourceId: resourceIdOf(machine), gameType };
}

/** What a table needs. Nothing, where the server doesn't have all of it. */
export async function readCasinoBonusData(host: Host, gameId: string): Promise<CasinoBonusData | undefined> {
  const machineId = Number(gameId);
  const [chipsDtoModel, casinoBonusBlInfoModel, casinoBonusBlConfigModel] = await Promise.all([
    host.ask(ChipsServer.getState, { machineId }),
    host.ask(CasinoBonusServer.getState, { machineId }),
    host.ask(CasinoBonusServer.getConfig, { machineId }),
  ]);
  return chipsDtoModel && casinoBonusBlInfoModel && casinoBonusBlConfigModel
    ? { chipsDtoModel, casinoBonusBlInfoModel, casinoBonusBlConfigModel }
    : undefined;
}
