import type { CalendarState, MiniGame, Pin, SpecialDay } from './server.ts';

/** The last one; they count from 0 here. */
export const MAX_MONTH_ID = 11;

const lengths = [31, 28, 31, 30, 31, 30, 31, 31, 30, 31, 30, 31];
export const daysIn = (monthId: number, isLeapYear: boolean): number => lengths[monthId]! + (monthId === 1 && isLeapYear ? 1 : 0);

export const colours = ['BLUE', 'GREEN', 'PURPLE', 'RED', 'SUNDAY', 'YELLOW'] as const;
type Colour = (typeof colours)[number];

/** Of a day with several types the last colour counts. */
const colourOf = (types: readonly string[]) => types.findLast((type): type is Colour => colours.includes(type as Colour));
const stateOf = (types: readonly string[], plain: string, kind: string) => {
  const colour = colourOf(types);
  return colour ? `${colour.toLowerCase()}_${kind}` : plain;
};
export const getDayTargetState = (types: readonly string[]): string => stateOf(types, 'default_target', 'target');
export const getDayWinState = (types: readonly string[]): string => stateOf(types, 'win_day', 'win');

const isSame = (a: SpecialDay, b: SpecialDay) => a.month === b.month && a.day === b.day;

/** What is known of a machine's calendar. */
export class CalendarModel {
  stateIsAvailable = false;
  resourcesAreReady = false;
  pinMonthId = 1;
  pinDayOfMonthId = 1;
  specialDays: readonly SpecialDay[] = [];
  availableMiniGameData: MiniGame | undefined;
  isGameCraze = false;
  /** Of the coin of its store. */
  funPointsBalance = 0;
  averageTotalBet = 0;
  /** From before the last purchase or game. */
  #previous: readonly SpecialDay[] | undefined;
  /** Where the player has seen the pin last. */
  #seen: Pin | undefined;

  updateCalendarState({ pinMonthId, pinDayOfMonthId, specialDays, miniGame, isGameCraze }: CalendarState): void {
    Object.assign(this, { pinMonthId, pinDayOfMonthId, specialDays, isGameCraze });
    this.availableMiniGameData = miniGame ?? this.availableMiniGameData; // the service of mini games may have told of one
    this.#seen ??= this.pin;
  }
  get pin(): Pin {
    const { pinMonthId, pinDayOfMonthId } = this;
    return { pinMonthId, pinDayOfMonthId };
  }
  /** From where the pin walks to its day before the player's eyes; a way of more than two months nobody wants to see. */
  takeWalk(): Pin {
    const { pin } = this;
    const seen = this.#seen ?? pin;
    this.#seen = pin;
    const isShort =
      seen.pinMonthId === pin.pinMonthId
        ? seen.pinDayOfMonthId <= pin.pinDayOfMonthId
        : (seen.pinMonthId % (MAX_MONTH_ID + 1)) + 1 === pin.pinMonthId;
    return isShort ? seen : pin;
  }
  savePreviousSpecialDays(): void {
    this.#previous = this.specialDays;
  }
  clearPreviousState(): void {
    this.#previous = undefined;
  }
  clearMiniGameData(): void {
    this.availableMiniGameData = undefined;
  }
  daysOf = (month: number): readonly SpecialDay[] => this.specialDays.filter((day) => day.month === month);
  getPreviousSpecialDaysByMonth = (month: number): readonly SpecialDay[] =>
    (this.#previous ?? this.specialDays).filter((day) => day.month === month);
  getNewSpecialDaysAfterPurchase(): readonly SpecialDay[] {
    const { specialDays } = this;
    return this.#previous ? specialDays.filter((day) => !this.#previous!.some((known) => isSame(day, known))) : [];
  }
}
