import { afterReels } from '../../../machine/api.ts';
import { clock } from '../../../runtime/clock.ts';
import { minutes } from '../../../runtime/durations.ts';
import { type Ask, type Host, perSession } from '../../../runtime/host.ts';
import { live } from '../../../runtime/live.ts';
import { Observable } from '../../../runtime/observable.ts';
import { Signal } from '../../../runtime/signal.ts';
import { buildState, currentOf, type MesState, readUpdate, updated } from './model.ts';
import { MesServer, MesUpdated } from './server.ts';

export interface MesEvent {
  readonly energyType: string;
  readonly mechanicType: 'LINEAR' | 'OTHER';
  readonly shown: boolean;
  readonly state: MesState;
}
const none: readonly MesEvent[] = [];

const loadEvents: Ask<{}, readonly MesEvent[]> = {
  async ask(host) {
    const { events } = await host.ask(MesServer.events);
    return events.flatMap(({ config, state, ...event }) => {
      if (config.expirationTime <= clock.now()) return [];
      try {
        return { ...event, energyType: config.energyType, state: buildState(config, state) };
      } catch (error) {
        host.report(error); // the others are shown all the same
        return [];
      }
    });
  },
};

/** The events that run now, one for each kind of token. */
export const mesEvents = live(loadEvents, { movedBySpins: true, freshUntil: () => clock.now() + minutes(5) });
/** What screens show. */
export const shownEvents = afterReels(mesEvents, none);

/** Tokens that have just been earned. */
export interface TokensReceived {
  readonly energyType: string;
  readonly amount: number;
}
export const tokensReceived = perSession(() => new Signal<TokensReceived>());

/** The events that want to be seen, by their kind of token. They wait until a machine shows the widgets. */
export const promoEvents = perSession(() => new Observable<readonly string[]>([]));

/** Keeps the events up to date while they are switched on. */
export async function followEvents(host: Host): Promise<void> {
  const events = host.get(mesEvents);
  host.own(() => events.set(none));
  let [before, told] = [events.isKnown ? events.value : none, undefined as TokensReceived | undefined];
  // Not every server sends updates, and some come twice: what has changed is news.
  host.on(events.changed, (now) => {
    const last = new Map(before.map((one) => [one.energyType, one.state.energyBalance]));
    before = now;
    const grown = now.map(({ energyType, state: { energyBalance } }) => ({
      energyType,
      amount: energyBalance - (last.get(energyType) ?? energyBalance),
    }));
    // A milestone may have taken some in the same moment.
    for (const received of told ? [told] : grown) if (received.amount > 0) host.get(tokensReceived).emit(received);
  });
  host.on(MesUpdated, async (record) => {
    const { energyType } = record;
    const find = () => (events.isKnown ? events.value.find((one) => one.energyType === energyType) : undefined);
    if (!find()) await events.refresh(); // it has begun just now
    const update = readUpdate(record);
    const known = new Map(currentOf(find()?.state.cycles ?? [])?.milestones.map(({ config, status }) => [config.id, status]));
    const isLevelUp = update.milestones.some(({ id, status }) => status === 'COMPLETED' && known.get(id) !== 'COMPLETED');
    told = { energyType, amount: update.energyDelta };
    events.set(events.value.map((one) => (one.energyType === energyType ? { ...one, state: updated(one.state, update) } : one)));
    told = undefined;
    if (isLevelUp) await events.refresh(); // a prize waits, of which updates say nothing
  });
  await host.ask(mesEvents);
}
