const factors = { seconds: 1000, minutes: 60, hours: 60, days: 24, weeks: 7 };
const second = factors.seconds;
const minute = second * factors.minutes;
const hour = minute * factors.hours;
const day = hour * factors.days;

/** A length of time. Each unit is rounded from the one below it: 89.999 seconds are 90, and so 2 minutes. */
export class TimeSpan {
  private constructor(readonly milliseconds: number) {}

  static fromMilliseconds = (count: number) => new TimeSpan(count);
  static fromSeconds = (count: number) => new TimeSpan(count * second);
  static fromMinutes = (count: number) => new TimeSpan(count * minute);
  static fromHours = (count: number) => new TimeSpan(count * hour);
  static fromDays = (count: number) => new TimeSpan(count * day);
  static fromWeeks = (count: number) => new TimeSpan(count * day * factors.weeks);

  get seconds(): number {
    return Math.round(this.milliseconds / factors.seconds);
  }
  get minutes(): number {
    return Math.round(this.seconds / factors.minutes);
  }
  get hours(): number {
    return Math.round(this.minutes / factors.hours);
  }
  get days(): number {
    return Math.round(this.hours / factors.days);
  }
  get weeks(): number {
    return Math.round(this.days / factors.weeks);
  }
}
