import type { Flow, Host } from '../../runtime/host.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { playedBonus, type UserBonus, userBonuses } from '../../store/user-bonuses/api.ts';
import { tablesByMachine } from './data.ts';
import { CasinoBonusServer, type GameType } from './server.ts';

/** Where such a game waits, or else any other. */
async function machineWith(host: Host, wanted: GameType): Promise<number | undefined> {
  const tables = Object.entries(await tablesByMachine(host)).map(async ([id, usual]) => {
    const machineId = Number(id);
    const state = await host.attempt(host.ask(CasinoBonusServer.getState, { machineId }));
    return state?.guid ? [{ machineId, gameType: state.gameType ?? usual }] : [];
  });
  const held = (await Promise.all(tables)).flat();
  return (held.find(({ gameType }) => gameType === wanted) ?? held[0])?.machineId;
}

/** A reward may be a game at a table. Collecting it lays its chips there, and the machine opens the table by itself. */
const playedAt = (skuId: string, gameType: GameType): Flow =>
  playedBonus({
    skuId,
    async play(host: Host, { bonusId }: UserBonus) {
      await host.get(userBonuses).collect(bonusId, 'INBOX');
      const machineId = await machineWith(host, gameType);
      return machineId === undefined || { machineId };
    },
  });

export const tableRewards: readonly Flow[] = [playedAt(SkuId.ROULETTE, 'ROULETTE'), playedAt(SkuId.SIC_BO, 'SIC_BO')];
