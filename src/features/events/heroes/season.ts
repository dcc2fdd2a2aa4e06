import { hasFlag } from '../../../framework/feature.ts';
import { Machines, openMachine } from '../../../machine/api.ts';
import { isServed } from '../../../runtime/bus.ts';
import { clock } from '../../../runtime/clock.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { Observable, stateSwitch } from '../../../runtime/observable.ts';
import { text } from '../../../runtime/record.ts';
import { saved } from '../../../runtime/settings.ts';
import { Signal } from '../../../runtime/signal.ts';
import { isFeatureTurnedOn } from './api.ts';
import { logDisabledOnNewSeason } from './log.ts';
import { GlimHeroesServer, type ProbabilityData, type SeasonData, type SwitchGame, SwitchGameMessage } from './server.ts';

const log = logger('GlimHeroesService', Category.FEATURE);

/** Other features send seasons of the same shape. */
const subType = 'GlimHeroes';
export const antebetKey = 'glim_heroes';
export const heroesAntebet = { antebetId: antebetKey, antebetFeatureName: 'glimheroes' };
const seasonIdKey = `glimheroes_seasonId_${subType}` as const;
const Seen = saved({ [seasonIdKey]: text });

const own = <T extends { readonly featureSubType: string }>(data: T | undefined) => (data?.featureSubType === subType ? data : undefined);

/** The heroes' season as the server has told it last, and the raised bet on which it runs. */
export class GlimHeroesService {
  readonly initMessageReceived = new Signal();
  /** The open machine, if any. */
  activeMachineId: number | undefined;
  /** The id of the season that runs, or '' between two. */
  readonly openSeason = new Observable('');
  #season: SeasonData | undefined;
  #visit: Promise<void> | undefined;
  #probability: ProbabilityData | undefined;

  constructor(private readonly session: Host) {}

  get seasonData(): SeasonData | undefined {
    return this.#season;
  }
  getProbabilityDataFromCache(): ProbabilityData | undefined {
    return this.#probability;
  }

  /** The moment of its end, or 0 when none is known. */
  get endsAt(): number {
    const { endTimestamp, machines = [] } = this.#season ?? {};
    const machine = machines.find(({ machineId }) => machineId === this.activeMachineId) ?? machines[0];
    return endTimestamp ?? machine?.endTimestamp ?? 0;
  }
  /** Below 0 once it is over; 0 when no end is known. */
  get remainingTimeMs(): number {
    return this.endsAt && this.endsAt - clock.now();
  }
  get isFeatureStateAvailable(): boolean {
    return this.remainingTimeMs > 0;
  }
  isGlimHeroesMachine(machineId: number): boolean {
    const isNamed = this.#season?.machines.some((machine) => machine.machineId === machineId) ?? false;
    // Only machines of the season get chances.
    return isNamed || (machineId === this.activeMachineId && this.#probability !== undefined);
  }

  onSwitchGameMessageReceived({ lobbyNotification, startGameMessage }: SwitchGame): void {
    this.#season = own(lobbyNotification);
    this.#probability = own(startGameMessage);
    this.openSeason.value = this.isFeatureStateAvailable ? this.#season!.seasonId || 'unnamed' : '';
    this.initMessageReceived.emit();
  }

  /** The player has come to a machine, or to the lobby. All who ask during that visit share one answer. */
  enter(machineId?: number): Promise<void> {
    if (this.#visit && this.activeMachineId === machineId) return this.#visit;
    this.activeMachineId = machineId;
    return this.refresh();
  }
  refresh(): Promise<void> {
    const visit = this.#load().catch((error: unknown) => {
      if (this.#visit === visit) this.#visit = undefined;
      throw error;
    });
    return (this.#visit = visit);
  }
  async #load(): Promise<void> {
    const machineId = this.activeMachineId;
    const told = await this.session.ask(GlimHeroesServer.switchGame, { machineId });
    if (this.activeMachineId !== machineId) return; // they have gone on meanwhile
    this.onSwitchGameMessageReceived(told);
    if (this.#season) this.disableIfShouldBeDisabledOnNewSeason(this.#season);
  }

  /** Switches the raised bet. What the player wants stays, even if the open machine can't do it now. */
  async switchAntebetFeature(enabled: boolean, force = false): Promise<void> {
    const isOn = this.session.get(isFeatureTurnedOn);
    if (isOn.value === enabled && !force) return;
    isOn.value = enabled;
    // Without a machine there is no bet to raise: the next one asks when it opens.
    if (!isServed(this.session, Machines.antebetStates)) return;
    await this.session.ask(Machines.antebetStates, [{ ...heroesAntebet, enabled }]);
  }

  /** Lets the server settle a season whose time is over. */
  async triggerSeasonFinished(): Promise<void> {
    try {
      await this.session.ask(GlimHeroesServer.seasonFinished, { machineId: this.activeMachineId?.toString() });
    } catch (error) {
      if (this.session.ended) throw error;
      log.error('machines init data Payload is null', error);
    }
  }

  /** A raised bet belongs to the season for which the player has chosen it. */
  disableIfShouldBeDisabledOnNewSeason({ featureSubType, seasonId }: SeasonData): void {
    const seen = this.session.get(Seen);
    if (featureSubType !== subType || !seasonId || seasonId === seen[seasonIdKey]) return;
    seen[seasonIdKey] = seasonId;
    log.info(`GlimHeroesService::disableIfShouldBeDisabledOnNewSeason New season has started (${featureSubType}): ${seasonId}`);
    if (!hasFlag(this.session, 'vevuDisableAntebetOnSeasonStart')) return;
    logDisabledOnNewSeason(this.session, subType);
    this.switchAntebetFeature(false, true).catch((error: unknown) => {
      if (!this.session.ended) log.warn('GlimHeroesService::disableIfShouldBeDisabledOnNewSeason error', error);
    });
  }
}

export const glimHeroes = perSession((session) => {
  const service = new GlimHeroesService(session);
  session.on(SwitchGameMessage, (told) => {
    service.onSwitchGameMessageReceived(told);
    if (service.seasonData) service.disableIfShouldBeDisabledOnNewSeason(service.seasonData);
  });
  return service;
});

/** Whether the open machine belongs to a season that runs. */
export async function isInSeason(host: Host): Promise<boolean> {
  const [{ machine }, service] = [await openMachine(host), host.get(glimHeroes)];
  await host.wait(service.enter(machine));
  return service.isFeatureStateAvailable && service.isGlimHeroesMachine(machine);
}
/** Runs the flow for as long as the open machine belongs to a season: one may begin, or end, while the player is here. */
export async function inSeason(host: Host, flow: (host: Host) => unknown): Promise<void> {
  await host.attempt(isInSeason(host)); // without an answer a message may still tell
  const [{ machine }, service] = [await openMachine(host), host.get(glimHeroes)];
  stateSwitch(host, service.openSeason, (me, seasonId) => seasonId !== '' && service.isGlimHeroesMachine(machine) && flow(me));
}
