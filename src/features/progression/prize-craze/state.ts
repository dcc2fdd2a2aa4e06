import { afterReels } from '../../../machine/api.ts';
import { at, clock } from '../../../runtime/clock.ts';
import { minutes } from '../../../runtime/durations.ts';
import type { Ask, Host } from '../../../runtime/host.ts';
import { live, updating } from '../../../runtime/live.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { clamp } from '../../../runtime/numbers.ts';
import { mapped, stateSwitch } from '../../../runtime/observable.ts';
import { anything } from '../../../runtime/record.ts';
import { gameSettings } from '../../../runtime/server/game-settings.ts';
import { advanced, EMPTY, isEmpty, missionText, type PrizeCrazeState, type Update } from './model.ts';
import { PrizeCrazeServer, PrizeCrazeUpdated } from './server.ts';

const log = logger('PrizeCraze', Category.FEATURE);

const DEFAULTS = { expirationOffsetMinutes: 3 };
const longestOffsetMinutes = 15;
const freshMs = minutes(5);

export async function loadPrizeCrazeSettings(host: Host): Promise<typeof DEFAULTS> {
  const settings = await host.ask(gameSettings('PRIZE_CRAZE', { expirationOffsetMinutes: anything }));
  if (!settings) log.warn('Failed to receive game settings, applying defaults');
  const minutes = settings?.expirationOffsetMinutes;
  if (typeof minutes !== 'number' || Number.isNaN(minutes)) return DEFAULTS;
  return { expirationOffsetMinutes: clamp(minutes, 0, longestOffsetMinutes) };
}

/** The event ends some minutes before it does on the server, so that a last claim or purchase still arrives in time. */
const loadState: Ask<{}, PrizeCrazeState> = {
  async ask(host) {
    const [{ event }, settings] = await Promise.all([host.ask(PrizeCrazeServer.state), loadPrizeCrazeSettings(host)]);
    if (!event?.missions.length) return EMPTY;
    const { endsIn, ...state } = event;
    const endsAt = endsIn - minutes(settings.expirationOffsetMinutes);
    return endsAt > clock.now() ? { ...state, endsAt } : EMPTY;
  },
};

const prizeCraze = live(loadState, {
  movedBySpins: true,
  movedByPurchases: true,
  freshUntil: () => clock.now() + freshMs,
  merge: (older, newer) => advanced(newer, older),
});

/** What screens show. */
export const shownState = afterReels(prizeCraze, EMPTY);

/** Keeps the state up to date while the event is switched on, and ends it on time even without a connection. */
export async function followPrizeCraze(host: Host): Promise<void> {
  const now = host.get(prizeCraze);
  host.own(() => now.set(EMPTY));
  host.on(PrizeCrazeUpdated, async (update) => {
    if (!now.isKnown) await host.ask(prizeCraze);
    now.set(advanced(now.value, update));
  });
  stateSwitch(
    host,
    mapped(now, ({ endsAt }) => endsAt),
    async (me, endsAt) => {
      if (endsAt === EMPTY.endsAt) return;
      await me.next(at(endsAt));
      now.set(EMPTY);
      await now.refresh(); // the next season may have begun
    },
  );
  await reloadPrizeCrazeState(host, 'RELOAD');
}

type ReloadMode = 'CACHED' | 'RELOAD' | 'RELOAD_OPTIMISTIC';

/** Never fails. `RELOAD_OPTIMISTIC` keeps the event that is known when the server tells of none. */
export async function reloadPrizeCrazeState(host: Host, mode: ReloadMode = 'CACHED'): Promise<PrizeCrazeState> {
  const now = host.get(prizeCraze);
  const known = () => (now.isKnown ? now.value : EMPTY);
  const stored = known();
  const orStored = (state: PrizeCrazeState) => {
    if (mode !== 'RELOAD_OPTIMISTIC' || !isEmpty(state) || stored.endsAt <= clock.now()) return state;
    const text = `event ${stored.eventId} (${stored.missions.map(missionText).join('; ')})`;
    log.warn(`Empty feature state obtained after optimistic reload, falling back to cached state: ${text}`);
    return stored;
  };
  const loading = mode === 'CACHED' ? now.ready() : host.ask(updating(prizeCraze, loadState, orStored));
  await host.attempt(loading);
  return known();
}

function withUpdate({ update }: { update: Update | undefined }, session: Host): PrizeCrazeState {
  const { value } = session.get(prizeCraze);
  if (update) return advanced(value, update);
  session.start((me) => reloadPrizeCrazeState(me, 'RELOAD_OPTIMISTIC'));
  return value;
}
export const claimMission = updating(prizeCraze, PrizeCrazeServer.claim, withUpdate);
export const claimAllMissions = updating(prizeCraze, PrizeCrazeServer.claimAll, withUpdate);
