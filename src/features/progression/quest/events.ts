import { type Host, perSession } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { Signal } from '../../../runtime/signal.ts';
import { isMachineCompleted, isMissionCompleted, machineAt, type MissionPlace, type QuestState } from './model.ts';
import { quest } from './state.ts';

const log = logger('QuestEvents', Category.FEATURE);

/** Something that the player should be told once the reels rest. */
type QuestEvent =
  | (MissionPlace & { readonly kind: 'spinProgress'; readonly currentSpins: number })
  | (MissionPlace & { readonly kind: 'missionCompleted' })
  | (Omit<MissionPlace, 'missionIndex'> & { readonly kind: 'machineCompleted' });

/** The order in which events are told: along the path, within a mission by its spins. `subOrder` sets apart what shares a place. */
export function questEventOrderKey(event: QuestEvent, subOrder = 0): number {
  const place = 10_000 * event.islandIndex + 1000 * event.machineIndex;
  if (event.kind === 'machineCompleted') return place + 100 + 100 * subOrder;
  const spins = event.kind === 'spinProgress' ? 1 - 1 / (event.currentSpins + 1) : 0;
  return place + 100 * event.missionIndex + 10 * subOrder + spins;
}

/** What has happened between two states, each thing once. */
function newsIn(before: QuestState, now: QuestState): (readonly [QuestEvent, key: number])[] {
  if (before.iteration !== now.iteration) return [];
  return now.islands.flatMap(({ index: islandIndex, difficulty, machines }) =>
    machines.flatMap((machine) => {
      const place = { islandIndex, machineIndex: machine.index };
      const old = machineAt(before, place);
      if (!old || difficulty === 'UNKNOWN') return [];
      const news = machine.missions.flatMap(({ status, progress: { currentSpins } }, missionIndex): QuestEvent[] => {
        const mission = old.missions[missionIndex];
        if (!mission || isMissionCompleted(mission)) return [];
        if (status === 'COMPLETED') return [{ kind: 'missionCompleted', ...place, missionIndex }];
        return currentSpins > mission.progress.currentSpins ? [{ kind: 'spinProgress', ...place, missionIndex, currentSpins }] : [];
      });
      if (isMachineCompleted(machine) && !isMachineCompleted(old)) news.push({ kind: 'machineCompleted', ...place });
      // A machine is done after the last of its missions.
      return news.map(
        (event) => [event, questEventOrderKey(event, event.kind === 'machineCompleted' ? machine.missions.length : 1)] as const,
      );
    }),
  );
}

/** Events wait here for whoever tells them. */
class QuestEvents {
  readonly added = new Signal();
  /** The open machine tells of its missions itself. */
  isTold = false;
  #waiting: (readonly [QuestEvent, key: number])[] = [];

  add(...news: readonly (readonly [QuestEvent, key: number])[]): void {
    this.#waiting = [...this.#waiting, ...news].sort(([, a], [, b]) => a - b);
    if (news.length > 0) this.added.emit();
  }
  /** Takes the first that somebody wants. */
  take(wants: (event: QuestEvent) => boolean = () => true): QuestEvent | undefined {
    const found = this.#waiting.find(([event]) => wants(event));
    this.#waiting = this.#waiting.filter((one) => one !== found);
    return found?.[0];
  }
}
export const questEvents = perSession(() => new QuestEvents());

/** Queues the news, and drops what nobody is there to see. */
export function followNews(host: Host): void {
  const events = host.get(questEvents);
  let before: QuestState | undefined;
  host.get(quest).watch(host, (now) => {
    if (before && now) events.add(...newsIn(before, now));
    before = now;
  });
  host.on(events.added, () => {
    if (events.isTold) return;
    while (events.take(({ kind }) => kind !== 'machineCompleted')) log.info('QUESTLOG: consumer ignored message');
  });
}
