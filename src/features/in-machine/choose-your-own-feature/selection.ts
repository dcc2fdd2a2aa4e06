import { clamp } from '../../../runtime/numbers.ts';
import { Signal } from '../../../runtime/signal.ts';
import { type Configuration, mostExpensiveAffordable, type MultiplierSpins, type PaymentDetails, type Prices } from './configuration.ts';
import type { FeatureSelected } from './events.ts';

/** More free spins than this nobody is invited to add. */
const mostInvited = 12;

/** What the player is putting together: a mode, then free spins and a multiplier within its limits. Without a mode nothing moves. */
export class Selection {
  readonly changed = new Signal();
  #mode = -1;
  #freeSpins = 0;
  /** Beyond the list, the middle one counts. */
  #multiplierIndex = Infinity;

  constructor(private configurations: ReadonlyMap<number, Configuration>) {}

  get mode(): number {
    return this.#mode;
  }
  get freeSpins(): number {
    return this.#freeSpins;
  }
  get #configuration(): Configuration | undefined {
    return this.configurations.get(this.#mode);
  }

  get multiplierOptionData(): MultiplierSpins | undefined {
    const options = this.#configuration?.multiplierSpinsData;
    if (!options) return undefined;
    if (this.#multiplierIndex >= options.length) this.#multiplierIndex = Math.floor((options.length - 1) / 2);
    return options[this.#multiplierIndex];
  }
  /** The mode knows no multipliers: only the number of free spins is to choose. */
  get isSingleParameter(): boolean {
    return this.#configuration?.multiplierSpinsData.length === 1;
  }
  get #prices(): Prices | undefined {
    return this.#configuration?.multipliersAndPricesPerFS.get(this.multiplierOptionData?.multiplierOptionName ?? '');
  }
  /** Nothing for what is not for sale. */
  get price(): PaymentDetails | undefined {
    return this.#prices?.get(this.#freeSpins);
  }
  get selected(): FeatureSelected {
    return { mode: this.#mode, multiplierOption: this.multiplierOptionData?.multiplierOptionName ?? '', freeSpins: this.#freeSpins };
  }

  get canAddSpins(): boolean {
    return this.#freeSpins < (this.multiplierOptionData?.maxFS ?? 0);
  }
  get canTakeSpins(): boolean {
    return this.#freeSpins > (this.multiplierOptionData?.minFS ?? Infinity);
  }
  get canRaiseMultiplier(): boolean {
    return this.multiplierOptionData !== undefined && this.#multiplierIndex < this.#configuration!.multiplierSpinsData.length - 1;
  }
  get canLowerMultiplier(): boolean {
    return this.multiplierOptionData !== undefined && this.#multiplierIndex > 0;
  }

  /** Any part may be missing or out of date: it stays as it is, or comes as near as the mode allows. */
  choose({ mode = this.#mode, multiplierOption, freeSpins = this.#freeSpins }: Partial<FeatureSelected>): void {
    const configuration = this.configurations.get(mode);
    if (!configuration) return;
    this.#mode = mode;
    const index = configuration.multiplierSpinsData.findIndex(({ multiplierOptionName }) => multiplierOptionName === multiplierOption);
    if (index >= 0) this.#multiplierIndex = index;
    this.#show(freeSpins);
  }
  addSpins(by: 1 | -1): void {
    if (by > 0 ? this.canAddSpins : this.canTakeSpins) this.#show(this.#freeSpins + by);
  }
  raiseMultiplier(by: 1 | -1): void {
    if (!(by > 0 ? this.canRaiseMultiplier : this.canLowerMultiplier)) return;
    this.#multiplierIndex += by;
    this.#show(this.#freeSpins);
  }
  /** Prices have changed. */
  update(configurations: ReadonlyMap<number, Configuration>): void {
    this.configurations = configurations;
    this.#show(this.#freeSpins);
  }

  /** A higher multiplier may allow fewer free spins. */
  #show(freeSpins: number): void {
    const option = this.multiplierOptionData;
    if (option) this.#freeSpins = clamp(freeSpins, option.minFS, option.maxFS);
    this.changed.emit();
  }

  /** The player has chosen as many free spins as they can pay, or as many as we would invite them to. */
  hasEnoughSpins(balance: number): boolean {
    const prices = this.#prices;
    if (!prices?.has(this.#freeSpins)) return false;
    const [affordable] = mostExpensiveAffordable(prices, balance) ?? [0];
    return affordable < this.#freeSpins || this.#freeSpins === Math.min(affordable, mostInvited);
  }
}
