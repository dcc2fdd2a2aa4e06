import { vi } from 'vitest';

/**
 * Tests have a time of their own, a Wednesday morning: for whoever tests at night, "in an hour" would be tomorrow, with other
 * events and gifts. `NOW=2027-02-28T23:30Z npm test unit` tries another one.
 *
 * With `SLOW=10`, all clocks go ten times as fast. It is the same as on a computer that needs ten times as long for
 * everything: a test that fails then gives up too early, and would fail once in a while on a busy one.
 */
const start = Date.parse(process.env['NOW'] ?? '2027-01-13T09:00Z');
const times = Number(process.env['SLOW'] ?? 1);

interface Clock extends DateConstructor {
  readonly restart?: () => void;
}

// Another file may have used this thread before.
vi.useRealTimers();
vi.unstubAllGlobals();
vi.unstubAllEnvs();
const { restart }: Clock = Date;
if (restart) restart();
else {
  const { setTimeout, setInterval } = globalThis;
  const passed = performance.now.bind(performance);
  let began = passed();

  globalThis.Date = class extends Date {
    constructor(...time: readonly unknown[]) {
      super(...((time.length > 0 ? time : [globalThis.Date.now()]) as [number]));
    }
    static override now(): number {
      return Math.floor(start + (passed() - began) * times);
    }
  } as DateConstructor;
  Object.assign(Date, { restart: () => (began = passed()) });

  if (times > 1) {
    performance.now = () => began + (passed() - began) * times;
    const sooner = <Timer extends typeof setTimeout | typeof setInterval>(timer: Timer): Timer =>
      Object.assign((call: () => void, ms = 0, ...args: []) => timer(call, ms / times, ...args), timer) as Timer;
    Object.assign(globalThis, { setTimeout: sooner(setTimeout), setInterval: sooner(setInterval) });
  }
}
