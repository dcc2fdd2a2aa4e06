import { tellFailure } from '../../../framework/popups/busy.ts';
import { covered } from '../../../framework/popups/waiting.ts';
import { afterReels } from '../../../machine/api.ts';
import { clock } from '../../../runtime/clock.ts';
import type { Ask, Host } from '../../../runtime/host.ts';
import { live, untold } from '../../../runtime/live.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { int, text } from '../../../runtime/record.ts';
import { saved } from '../../../runtime/settings.ts';
import { orAskAgain, type Sku } from '../../../store/rewards/api.ts';
import { buildState, hasPrizes } from './model.ts';
import { LavaProgressed, type LavaRace, LavaServer, type LavaState } from './server.ts';

export const log = logger('Lava', Category.FEATURE);

const getState: Ask<{}, LavaState | undefined> = {
  async ask(host) {
    const { state } = await host.ask(LavaServer.getState);
    return state && buildState(state);
  },
};

/** The race; nothing between two seasons. */
export const race = live(getState, {
  growsWithPlayer: true,
  movedBySpins: true,
  freshUntil: (state) => Math.min(state?.endsAt ?? Infinity, state?.status === 'RACING' ? state.stoneHoldsUntil : Infinity),
  follow: (now, session) => void session.on(LavaProgressed, (state) => now.set(buildState(state))),
});
/** What the player may see of it while the reels turn. */
export const shownRace = afterReels(race, undefined);

/** Whether there is a race now, or one of which the player has yet to take the prizes. */
export const isOn = (state: LavaState | undefined): state is LavaState =>
  state !== undefined && (state.endsAt > clock.now() || hasPrizes(state));

type Answer = { readonly state: LavaRace | undefined };
/** The answer is kept even if the screen has gone meanwhile; a failure gives nothing and changes nothing. */
async function kept<A extends Answer>(host: Host, request: (session: Host) => PromiseLike<A>, failed: (error: unknown) => unknown) {
  const now = host.get(race);
  try {
    const answer = await host.wait(now.take(request, ({ state }) => (state ? buildState(state) : untold)));
    return { ...answer, state: answer.state && buildState(answer.state) };
  } catch (error) {
    if (host.ended) throw error;
    await failed(error);
    return undefined;
  }
}
const askState = (session: Host) => session.ask(LavaServer.getState);
const logFailure = (error: unknown) => log.error('failed lava getting state', error);

/** The race as it is known, or asked for. */
export async function loadState(host: Host, isForced = false): Promise<LavaState | undefined> {
  const now = host.get(race);
  if (!isForced && now.isKnown && isOn(now.value)) return now.value;
  return (await kept(host, askState, logFailure))?.state;
}

/** The same for the arena. Nothing at all means a failure, of which the player has read if they wait for the arena. */
export async function openRace(host: Host, isAwaited: boolean): Promise<{ readonly state: LavaState | undefined } | undefined> {
  let failure: unknown;
  const answer = await covered(host, (me) =>
    kept(me, askState, (error) => {
      logFailure(error);
      failure = error;
    }),
  );
  if (failure !== undefined && isAwaited) await tellFailure(host, failure);
  return answer;
}

const warnAndTell = (host: Host) => (error: unknown) => {
  log.warn('failed lava getting state');
  return tellFailure(host, error);
};
export const joinChallenge = async (host: Host): Promise<LavaState | undefined> =>
  (await kept(host, (session) => session.ask(LavaServer.joinChallenge), warnAndTell(host)))?.state;

/** Ends the race, and gives what it has paid. Nothing at all means a failure, of which the player has read. */
const ending =
  (how: 'giveupChallenge' | 'finishChallenge') =>
  async (host: Host, { raceId }: LavaState): Promise<readonly Sku[] | undefined> =>
    (await kept(host, (session) => orAskAgain(host, () => session.ask(LavaServer[how], { raceId })), warnAndTell(host)))?.rewards;
export const giveupChallenge = ending('giveupChallenge');
export const finishChallenge = ending('finishChallenge');

/** Where the player has last seen themselves, so that they miss no jump, whenever they come back. */
const Seen = saved({ LavaSeenRace: text, LavaSeenMission: int });
export const missionProgress = (host: Host) => {
  const notes = host.get(Seen);
  return {
    /** The stone on which they stood, in this race. */
    seenIn: ({ raceId }: LavaState): number => (notes.LavaSeenRace === raceId ? notes.LavaSeenMission : 0),
    updateStateByCurrentIndex(index: number, { raceId }: LavaState): void {
      notes.LavaSeenRace = raceId;
      notes.LavaSeenMission = index;
    },
    clear(): void {
      notes.LavaSeenRace = '';
      notes.LavaSeenMission = 0;
    },
  };
};
