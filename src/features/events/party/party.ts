import { covered } from '../../../framework/popups/waiting.ts';
import { type AntebetState, afterReels, Machines, openMachine } from '../../../machine/api.ts';
import { isServed } from '../../../runtime/bus.ts';
import { clock } from '../../../runtime/clock.ts';
import { type Ask, type Host, perSession } from '../../../runtime/host.ts';
import { live, untold, updating } from '../../../runtime/live.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { mapped } from '../../../runtime/observable.ts';
import type { Method } from '../../../runtime/server.ts';
import { Signal } from '../../../runtime/signal.ts';
import { inTurn } from '../../../runtime/turns.ts';
import type { Sku } from '../../../store/rewards/api.ts';
import { lowerBetsAtEnd } from '../../in-machine/antebet/api.ts';
import {
  type ChestRecord,
  chestStatuses,
  PartyInfoMessage,
  type PartyInfoRecord,
  type PartyMode,
  PartyServer,
  regularKeyOf,
} from './server.ts';

const log = logger('MwpService', Category.FEATURE);

export type Chest = ChestRecord;
/** Nothing while there is no party. */
export type PartyInfo = PartyInfoRecord | undefined;

/** What has no end is no party. */
const buildInfo = (record: PartyInfo): PartyInfo => (record && record.expiration > 0 ? record : undefined);

/** A message that has been overtaken changes nothing any more. */
const newest = (older: PartyInfo, newer: PartyInfo): PartyInfo => ((older?.version ?? 0) > (newer?.version ?? Infinity) ? older : newer);

const loads = perSession(() => ({ lastAt: undefined as number | undefined }));
const load: Ask<{}, PartyInfo> = {
  async ask(session) {
    const info = await session.ask(PartyServer.info);
    session.get(loads).lastAt = clock.now();
    return buildInfo(info);
  },
};

/** A pod has just arrived. */
export const chestReceived = perSession(() => new Signal<Chest>());
/** Those that have been announced: a message may come twice. */
const announced = perSession(() => new Set<string>());

/** `told`: the message, since an answer need not say what is new. */
function announce(session: Host, { chests }: PartyInfoRecord, told: PartyInfoRecord): void {
  const known = session.get(announced);
  const isNews = (id: string) => told.chests.some((one) => one.id === id && one.isNew);
  const arrived = chests.find(({ id, isNew }) => (isNew || isNews(id)) && !known.has(id));
  if (!arrived) return log.warn('No new chest - skip receive');
  known.add(arrived.id);
  session.get(chestReceived).emit(arrived);
}

const stepOf = ({ chests }: PartyInfoRecord, id: string) =>
  chestStatuses.indexOf(chests.find((chest) => chest.id === id)?.status ?? 'EMPTY');
/**
 * Without a version, what takes a pod away, brings one back or turns the switch may be a late message, and one without an end may
 * tell only a part. Only the server knows.
 */
function isInDoubt(session: Host, before: PartyInfo, told: PartyInfo): boolean {
  if (!before) return false;
  if (!told) return true;
  if (before.version !== undefined && told.version !== undefined) return false;
  const isTaken = before.chests.some(({ id }) => id !== '' && stepOf(told, id) < stepOf(before, id));
  const wasHere = ({ id, isNew }: Chest) => !isNew || session.get(announced).has(id);
  const isBack = told.chests.some((chest) => chest.id !== '' && stepOf(before, chest.id) === 0 && wasHere(chest));
  return isTaken || isBack || told.anteBetKey !== before.anteBetKey || told.anteBetEnabled !== before.anteBetEnabled;
}

const isRunning = ({ status }: Chest) => status === 'IN_PROGRESS';
export const party = live(load, {
  movedBySpins: true,
  movedByPurchases: true,
  freshUntil: (info) => Math.min(info?.expiration ?? Infinity, ...(info?.chests.filter(isRunning).map(({ time }) => time) ?? [])),
  merge: newest,
  follow(now, session) {
    let asking = 0; // what comes meanwhile may be older than the answer
    let isTelling = false;
    let before: PartyInfo;
    // Not every server tells of a pod by itself.
    session.on(now.changed, (info) => {
      const isNews = ({ id, isNew }: Chest) => isNew && !before!.chests.some((chest) => chest.id === id);
      if (before && info?.chests.some(isNews) && !isTelling) announce(session, info, info);
      before = info;
    });
    session.on(PartyInfoMessage, async (record) => {
      const told = buildInfo(record);
      if (now.isKnown && (asking > 0 || isInDoubt(session, now.value, told))) {
        asking++;
        await now.refresh().finally(() => asking--);
      } else {
        isTelling = true;
        now.set(told);
        isTelling = false;
      }
      if (now.value) announce(session, now.value, record);
    });
  },
});
/** What screens show: spins that still turn have won nothing yet. */
export const shownParty = afterReels(party, undefined);

const known = (host: Host): PartyInfo => (host.get(party).isKnown ? host.get(party).value : undefined);
export const isOver = (info: PartyInfo): boolean => !info || info.expiration < clock.now();

const RELOAD_MS = 60_000;

/** The party as the server knows it. One that is over is asked for again, but not at every question. */
export async function getInfo(host: Host, force = false): Promise<PartyInfo> {
  const [info, { lastAt }] = [known(host), host.get(loads)];
  if (!force && !isOver(info)) {
    log.debug('Use cached info');
    return info;
  }
  const isDue = lastAt === undefined || lastAt < (info?.expiration ?? 0) || clock.now() - lastAt >= RELOAD_MS;
  return force || isDue ? host.wait(host.get(party).refresh()) : info;
}

/** The party after something has changed it. */
const after = (info: PartyInfo) => buildInfo(info) ?? untold;
const updateMode = updating(party, PartyServer.updateMode, after);
const updateStatus = updating(party, PartyServer.updateStatus, after);
const collectChest = updating(party, PartyServer.collectChest, ({ info }) => after(info));

// --- the raised bet -----------------------------------------------------------------------------------------------

const antebetsOf = (modes: readonly PartyMode[]) =>
  modes.map(({ featureId, featureName }) => ({ antebetId: featureId, antebetFeatureName: featureName }));
const statesOf = (modes: readonly PartyMode[], key: string, enabled: boolean): AntebetState[] =>
  antebetsOf(modes).map((antebet) => ({ ...antebet, enabled: enabled && antebet.antebetId === key }));

async function tellMachine(host: Host, states: readonly AntebetState[]): Promise<void> {
  if (isServed(host, Machines.antebetStates)) await host.ask(Machines.antebetStates, states);
  else log.info("Can't update antebet state because user not in the machine");
}

/** One switch after the other, so that the last one wins. They outlast the machine. */
const switches = perSession((session) =>
  inTurn(session, async (me, anteBetKey: string, enabled: boolean) => {
    const info = known(me);
    if (!info || (anteBetKey === info.anteBetKey && enabled === info.anteBetEnabled)) return;
    await tellMachine(me, statesOf(info.modes, anteBetKey, enabled));
    if (anteBetKey && anteBetKey !== info.anteBetKey) await me.attempt(me.ask(updateMode, { featureId: anteBetKey }));
    else if (enabled !== info.anteBetEnabled) await me.attempt(me.ask(updateStatus, { enabled }));
    // Nobody should pay a raised bet for which the server gives no pods.
    const now = known(me);
    if (now && (now.anteBetKey !== anteBetKey || now.anteBetEnabled !== enabled))
      await tellMachine(me, statesOf(now.modes, now.anteBetKey, now.anteBetEnabled));
  }),
);
/** Chooses the raised bet on which the party runs, and whether it is on: in the open machine and on the server. */
export const updateState = (host: Host, anteBetKey: string, enabled: boolean): Promise<void> =>
  host.wait(host.get(switches)(anteBetKey, enabled));

export function lowerBetAtEnd(host: Host): void {
  let modes: readonly PartyMode[] = [];
  host.get(party).watch(host, (info) => void (modes = info?.modes ?? modes));
  const end = mapped(host.get(party), (info) => info?.expiration ?? 0);
  lowerBetsAtEnd(host, end, () => antebetsOf(modes));
}

/** Brings a machine in line with the party. It hears nothing before it has opened. */
export async function initFeatures(host: Host): Promise<void> {
  await openMachine(host);
  const info = await getInfo(host);
  if (!info || isOver(info)) return;
  const mode = info.modes.find(({ featureId }) => featureId === info.anteBetKey);
  if (info.anteBetKey && !mode) return updateState(host, regularKeyOf(info), info.anteBetEnabled);
  if (info.anteBetEnabled && mode)
    host.publish(Machines.antebetEnabled, { antebetId: mode.featureId, antebetFeatureName: mode.featureName });
  // A machine begins with the bet that the player had there last, raised or not.
  await tellMachine(host, statesOf(info.modes, info.anteBetKey, info.anteBetEnabled));
}

// --- pods ---------------------------------------------------------------------------------------------------------

/** What a pod has given. */
export interface ChestRewards extends Pick<Chest, 'type' | 'assetIndex'> {
  readonly rewards: readonly Sku[];
  readonly podAssetId: string;
  readonly skuAssetId: string;
}
export const rewardsOf = ({ type, assetIndex }: Chest, rewards: readonly Sku[], info: PartyInfo): ChestRewards => ({
  rewards,
  type,
  assetIndex,
  podAssetId: info?.podAssetId ?? '',
  skuAssetId: info?.skuAssetId ?? '',
});

/** Opens a pod. It fails where the server has not paid. */
export async function collect(host: Host, chest: Chest): Promise<ChestRewards> {
  const { info, rewards } = await host.ask(collectChest, { chestId: chest.id });
  return rewardsOf(chest, rewards, info);
}

const waited = (method: Method<{ chestId: string }, PartyInfo>) => {
  const change = updating(party, method, after);
  return (host: Host, { id }: Chest): Promise<unknown> => covered(host, (me) => me.ask(change, { chestId: id }));
};

/** Throws a pod away, for another one. */
export const deleteChest = waited(PartyServer.deleteChest);
/** Lets a new pod go for which there is no room. */
export const skipChest = waited(PartyServer.skipChest);
/** Starts the timer of a pod. */
export const activateChest = waited(PartyServer.activateChest);
