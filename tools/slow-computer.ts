/**
 * With `SLOW=10`, all clocks of a test go ten times as fast. It is the same as on a computer that needs ten times as long for
 * everything: a test that fails then gives up too early, and would fail once in a while on a busy one.
 */
const times = Number(process.env['SLOW']);
const { setTimeout, setInterval } = globalThis;
const passed = performance.now.bind(performance);
const [began, start] = [passed(), Date.now()];

performance.now = () => began + (passed() - began) * times;
globalThis.Date = class extends Date {
  constructor(...time: readonly unknown[]) {
    super(...((time.length > 0 ? time : [globalThis.Date.now()]) as [number]));
  }
  static override now(): number {
    return Math.floor(start + performance.now() - began);
  }
} as DateConstructor;
const sooner = <Timer extends typeof setTimeout | typeof setInterval>(timer: Timer): Timer =>
  Object.assign((call: () => void, ms = 0, ...args: []) => timer(call, ms / times, ...args), timer) as Timer;
Object.assign(globalThis, { setTimeout: sooner(setTimeout), setInterval: sooner(setInterval) });
