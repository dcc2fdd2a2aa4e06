import { type Host, perSession } from '../../../../runtime/host.ts';
import { live } from '../../../../runtime/live.ts';
import { Category, logger } from '../../../../runtime/log.ts';
import { Observable } from '../../../../runtime/observable.ts';
import { every } from '../../../../runtime/signal.ts';
import type { JackpotInfo } from '../high-roller/api.ts';
import { CommunalJackpotInstance, CommunalPrizePool } from './communal-wheel.ts';
import { CommunalJackpotServer } from './server.ts';

const log = logger('RoyalCommunalJackpot', Category.FEATURE);

export type CommunalJackpotInfo = Pick<JackpotInfo, 'jackpotConfigId' | 'betRanges' | 'maxJackpotBetFrom' | 'showEntranceScreen'>;
const emptyInfo: CommunalJackpotInfo = { jackpotConfigId: '', betRanges: [], maxJackpotBetFrom: 0, showEntranceScreen: true };

export const getJackpotInfo = async (host: Host): Promise<CommunalJackpotInfo> => (await host.ask(CommunalJackpotServer.info)) ?? emptyInfo;

interface CommunalJackpotMachines {
  readonly assetId: number;
  readonly machines: readonly number[];
}

/** The machines that feed it: those of the first list, whatever else is sent. */
export async function updateMachinesList(host: Host): Promise<CommunalJackpotMachines> {
  log.info('Loading machine list for jackpot');
  const [first] = await host.ask(CommunalJackpotServer.machines);
  if (first?.gameInfo) return first.gameInfo;
  log.error("Didn't receive any machine lists for jackpot");
  return { assetId: 0, machines: [] };
}

export const communalMachines = live({ ask: updateMachinesList });

/** What the server has said last of the pools. */
export const communalInstance = perSession(() => new Observable(CommunalJackpotInstance.EMPTY));

const askMs = 12_000;

/** Keeps the pools fresh, and lets them grow in between, for as long as the host lives. */
export async function followPrizePools(host: Host): Promise<void> {
  const instance = host.get(communalInstance);
  let perSecond: readonly number[] = [];
  host.on(every(1000), () => {
    const { value } = instance;
    if (value.prizePools.length === 0) return;
    for (const [i, pool] of value.prizePools.entries()) pool.setNewAmount(pool.amount + (perSecond[i] ?? 0));
    instance.changed.emit(value);
  });
  for (;;) {
    try {
      const { jackpotInstanceId, maxAvailableJackpotIndex, activeMiniGames, prizePools } = await host.ask(CommunalJackpotServer.instance);
      perSecond = prizePools.map(({ amountPerSecond }) => amountPerSecond);
      instance.value = new CommunalJackpotInstance(
        jackpotInstanceId,
        maxAvailableJackpotIndex,
        activeMiniGames,
        prizePools.map(
          (pool) => new CommunalPrizePool(pool.jackpotIndex, pool.amount, pool.lastWinnerUserId, pool.lastWinnerName, pool.version),
        ),
      );
    } catch (error) {
      if (host.ended) throw error;
      log.warn('The royal jackpot goes on growing as it did, since the server is silent', error);
    }
    await host.delay(askMs);
  }
}

export const maxPrizePool = ({ prizePools }: CommunalJackpotInstance): number =>
  Math.floor(Math.max(0, ...prizePools.map(({ amount }) => amount)));
