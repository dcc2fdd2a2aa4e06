import { Signal } from '../../runtime/signal.ts';

/** What a phone has for advertisements, and pages have not. */
export const device = globalThis as Partial<Pick<Window, 'appLovinPlugin' | 'usercentricsPlugin'>>;

type Mediation = NonNullable<typeof device.appLovinPlugin>;
/** What has become of a film. */
export type AdEvent = Parameters<Parameters<Mediation['onEvent']>[0]>[0];

const events = new WeakMap<Mediation, Signal<AdEvent>>();
/** What happens to films. The service forgets no listener, so it has one for all sessions: it would keep each of them in memory. */
export function eventsOf(service: Mediation): Signal<AdEvent> {
  const known = events.get(service) ?? new Signal<AdEvent>();
  if (!events.has(service)) service.onEvent((event) => known.emit(event));
  events.set(service, known);
  return known;
}
