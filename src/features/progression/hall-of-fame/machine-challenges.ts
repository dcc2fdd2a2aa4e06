import { type BetInfo, editionOf, Machines, openMachine } from '../../../machine/api.ts';
import { optionalAsset } from '../../../runtime/assets/dynamic-assets.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import type { Undo } from '../../../runtime/life.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { Observable } from '../../../runtime/observable.ts';
import { isOutOfReach, logEvent } from '../../../runtime/server.ts';
import { Signal } from '../../../runtime/signal.ts';
import { idle, shared } from '../../../runtime/turns.ts';
import { playerGrew } from '../../../runtime/wallet.ts';
import { words } from '../../../runtime/words.ts';
import type { MedalType } from './model.ts';
import { getPointsAmount } from './points.ts';
import { type FullInfo, HallOfFameServer, MachineChallengeProgressed, MachineChallengeUpdated, type ShortInfo } from './server.ts';
import { getChallengesInfo } from './service.ts';

const log = logger('MachineChallenges', Category.FEATURE);

type MachineChallenge = FullInfo['challenges'][number];

const noChallenges = -1;
const empty: ShortInfo = { group: '', minBetAmount: noChallenges, total: 0, earned: 0, status: '' };
const isEmpty = ({ minBetAmount }: ShortInfo): boolean => minBetAmount === noChallenges;
export const areAllEarned = (info: ShortInfo): boolean => !isEmpty(info) && info.earned === info.total;

/** The challenge that is played now, if any is left. */
export const activeChallenge = ({ challenges, earned }: FullInfo): MachineChallenge | undefined =>
  challenges.find(({ index, state }) => index === earned + 1 && state === 'UNLOCKED');

/** "42%": what is nearly done is not done. */
export const progressText = (percent: number): string => `${Math.floor(percent)}%`;

/** The operators write the texts of a group of machines: "1_title" … */
const textsOf = (group: string) => `machine_challenges_${group}`;
const suffixes = { title: '_title', description: '_description', shortDescription: '_short_description' } as const;
export type TextKind = keyof typeof suffixes;

/** The texts of a machine's challenges, by the challenge's index. */
export async function machineTexts(host: Host, { group, total }: Pick<ShortInfo, 'group' | 'total'>) {
  const names = Array.from({ length: total }, (_, i) => Object.values(suffixes).map((suffix) => i + 1 + suffix)).flat();
  const texts: Partial<Record<string, string>> = (await optionalAsset(host, textsOf(group)))?.texts(names) ?? {};
  return (index: number, kind: TextKind): string => words(host, texts[index + suffixes[kind]] ?? '');
}

/** What a medal means for the player. */
export interface ReceivedMedal {
  readonly group: string;
  readonly machineIds: readonly number[];
  readonly trophiesIndex: number;
  readonly bundleId: number;
  readonly type: MedalType;
  readonly pointsAmount: number;
}
export const machineOf = ({ machineIds }: Pick<ReceivedMedal, 'machineIds'>): number => machineIds[0] ?? 0;

/** The active challenge with all that is shown of it. */
export interface ActiveMachineChallenge {
  readonly model: MachineChallenge;
  readonly points: number;
  readonly machineId: number;
  readonly shortDescription: string;
}

/** The medals of the open machine. The player gets on with them while the base bet is high enough. */
class MachineChallenges {
  readonly fullInfoUpdated = new Signal<FullInfo>();
  readonly betChanged = new Signal<BetInfo>();
  readonly eligibilityChanged = new Signal<boolean>();
  readonly updated = new Signal<ReceivedMedal>();
  /** The next medal is near. Told once for each. */
  readonly nearReached = new Signal();

  shortInfo: ShortInfo = empty;
  #full: FullInfo | undefined;
  text: Awaited<ReturnType<typeof machineTexts>> = () => '';
  /** As it has been told. */
  #isEligible = false;
  #stopFollowingBets: Undo | undefined;
  readonly #load;

  constructor(
    private readonly host: Host,
    readonly machineId: number,
    private bet: BetInfo,
  ) {
    this.#load = shared(host, (me) => this.#loadFullInfo(me));
  }

  get currentBaseBet(): number {
    return this.bet.baseTotalBet;
  }
  get isEligible(): boolean {
    return this.currentBaseBet >= this.shortInfo.minBetAmount;
  }

  /** Answers whether the machine has any challenges. It fails while the server is out of reach. */
  async start(): Promise<boolean> {
    await this.#askShortInfo();
    if (isEmpty(this.shortInfo)) return false;
    this.#isEligible = this.isEligible;
    const { host, shortInfo } = this;
    this.text = await machineTexts(host, shortInfo);
    if (!areAllEarned(shortInfo)) this.#stopFollowingBets = host.on(Machines.betChanged, (bet) => this.onBetChanged(bet));
    return true;
  }

  /** The player has seen that all medals are won. */
  updateRecentlyCompleted(): void {
    if (!this.#full) return;
    this.#full = { ...this.#full, isRecentlyCompleted: false };
    this.fullInfoUpdated.emit(this.#full);
  }

  async getShortInfo(): Promise<ShortInfo> {
    return (await this.host.attempt(this.#askShortInfo())) ?? empty;
  }

  async #askShortInfo(): Promise<ShortInfo> {
    const { host, machineId } = this;
    try {
      return (this.shortInfo = await host.ask(HallOfFameServer.machineShortInfo, { machineId }));
    } catch (error) {
      if (host.ended || isOutOfReach(error)) throw error;
      log.info(`Machine has no challenges. Machine ID: ${machineId}`, error);
      return empty;
    }
  }

  async getFullInfo(useCache = true): Promise<FullInfo | undefined> {
    return (useCache && this.#full) || this.#load();
  }

  async #loadFullInfo(host: Host): Promise<FullInfo | undefined> {
    try {
      this.#full = await host.ask(HallOfFameServer.machineFullInfo, { machineId: this.machineId });
      this.fullInfoUpdated.emit(this.#full);
      return this.#full;
    } catch (error) {
      if (host.ended) throw error;
      return void log.error(`Machine challenges load task rejected, Reason: ${String(error)}`);
    }
  }

  async getActiveChallenge(useCache = true): Promise<ActiveMachineChallenge | undefined> {
    const info = await this.getFullInfo(useCache);
    const model = info && activeChallenge(info);
    if (!model) return undefined;
    const points = await getPointsAmount(this.host, model.bundleId);
    return { model, points, machineId: this.machineId, shortDescription: this.text(model.index, 'shortDescription') };
  }

  async onBetChanged(bet: BetInfo): Promise<void> {
    const { minBetAmount } = this.shortInfo;
    const { maxTotalBet } = this.bet;
    this.bet = bet;
    if (maxTotalBet > bet.maxTotalBet) await this.getShortInfo();
    if (this.bet !== bet) return; // the one that has come meanwhile tells
    this.betChanged.emit(bet);
    this.#tellEligibility(minBetAmount);
  }

  /** Medals may be won by higher bets only. */
  async onPlayerGrew(): Promise<void> {
    if (areAllEarned(this.shortInfo)) return;
    await this.getShortInfo();
    this.#tellEligibility(this.shortInfo.minBetAmount);
  }

  #tellEligibility(minBetAmount: number): void {
    const isEligible = this.currentBaseBet >= minBetAmount;
    if (isEligible === this.#isEligible) return;
    this.#isEligible = isEligible;
    logEvent(this.host, 'MACHINE_SMASH_ELIGIBILITY_CHANGED', { is_eligible: String(isEligible) });
    this.eligibilityChanged.emit(isEligible);
  }

  onProgress(progress: number): void {
    const known = this.#full;
    const active = known && activeChallenge(known);
    if (!active || progress <= active.progress) return;
    this.#full = { ...known, challenges: known.challenges.map((one) => (one === active ? { ...one, progress } : one)) };
    this.fullInfoUpdated.emit(this.#full);
    if (active.progress < nearPercent && progress >= nearPercent) this.nearReached.emit();
  }

  async onMedal(medal: Omit<ReceivedMedal, 'pointsAmount'>): Promise<void> {
    log.info(`onMachineChallengeUpdated with dto: ${JSON.stringify(medal)}`);
    if (!medal.group) return;
    const pointsAmount = medal.bundleId ? await getPointsAmount(this.host, medal.bundleId) : 0;
    await this.getShortInfo();
    if (areAllEarned(this.shortInfo)) this.#stopFollowingBets?.();
    this.updated.emit({ ...medal, pointsAmount });
    await this.getFullInfo(false);
    if (pointsAmount > 0) await getChallengesInfo(this.host, false); // for the balance of the market
  }
}
const nearPercent = 80;

/** Those of the machine that is open, once they are known. */
export const machineChallenges = perSession(() => new Observable<MachineChallenges | undefined>(undefined));

/** News of the server waits until the reels have told the spin. It is heard once in a session, not once in each machine. */
export function hearMedals(host: Host): void {
  const now = host.get(machineChallenges);
  const spun = idle(host, Machines.spinStarted, Machines.spinEnded);
  const forMachine = (machineIds: readonly number[]) => (now.value && machineIds.includes(now.value.machineId) ? now.value : undefined);
  host.on(MachineChallengeProgressed, async ({ machineIds, progress }) => {
    await spun(host);
    forMachine(machineIds)?.onProgress(progress);
  });
  /** The first spins may win one before the machine's medals are known. */
  const won = new Set<Omit<ReceivedMedal, 'pointsAmount'>>();
  const tellMedals = async () => {
    await spun(host);
    for (const medal of won) {
      const machine = forMachine(medal.machineIds);
      if (machine && won.delete(medal)) await machine.onMedal(medal);
    }
  };
  host.on(MachineChallengeUpdated, (medal) => {
    won.add(medal);
    return tellMedals();
  });
  now.watch(host, () => host.start(tellMedals));
}

/** For one visit to a machine. */
export async function followMachineChallenges(host: Host): Promise<void> {
  const { machine, ...bet } = await openMachine(host);
  const open = new MachineChallenges(host, editionOf(machine), bet);
  if (!(await open.start())) return;
  host.on(host.get(playerGrew), () => open.onPlayerGrew());
  await open.getFullInfo();
  const now = host.get(machineChallenges);
  host.own(() => void (now.value = undefined));
  now.value = open;
}
