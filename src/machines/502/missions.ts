import { BonusGames } from '../../bonus/api.ts';
import { ChipsServer } from '../../bonus/chips/server.ts';
import { Metrics } from '../../features/diagnostics/event-stream-bridge/api.ts';
import { PowerUp } from '../../features/in-machine/power-up/api.ts';
import { entry } from '../../machine/entries.ts';
import { feature } from '../../machine/machine.ts';
import { playSound, set, setText } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { answer } from '../../runtime/bus.ts';
import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { shareOf } from '../../runtime/numbers.ts';
import { byKey, int, lenient, reader } from '../../runtime/record.ts';
import type { Step } from '../../runtime/steps.ts';
import { pluralFormOf, words } from '../../runtime/words.ts';
import {
  type Amounts,
  Belfry,
  CurrentMission,
  ids,
  missionKeys,
  MissionProgress,
  type Missions,
  missionWheel,
  TowerUpdate,
} from './events.ts';

const log = logger('BelfryMissions', Category.MACHINE);

export interface Mission {
  /** 1 to 6 count a symbol. The tower sets the others by itself, in two variants: 71 and 72. */
  readonly missionId: number;
  readonly spinLimit: number;
  readonly goalLimit: number;
  readonly progress: number;
  readonly spins: number;
}
const none: Mission = { missionId: 0, spinLimit: 0, goalLimit: 0, progress: 0, spins: 0 };
export const mission = entry<Mission>('mission', none);
export const missionPanel = 'missions';

/** Those that have a picture and a sentence. */
const kinds = new Set([1, 2, 3, 4, 5, 6, 71, 72]);
/** A server may leave out the variant of 7. */
const kindOf = ({ missionId, goalLimit }: Mission): number => (missionId === 7 ? (goalLimit === 1 ? 72 : 71) : missionId);
/** A mission that only the server knows has the picture of the tower's own. */
const pictureOf = (kind: number) => `mission_${kinds.has(kind) ? kind : 71}`;
/** What to do, with so many that are still missing. */
const missionText = (host: Host, kind: number, left: number): string => {
  if (!left) return words(host, 'machine_well_done');
  return kinds.has(kind) ? words(host, `machine_belfry_mission_${kind}_${pluralFormOf(left)}`, left) : '';
};

const isOver = ({ missionId, progress, goalLimit, spins, spinLimit }: Mission) =>
  missionId > 0 && (progress >= goalLimit || spins >= spinLimit);

/** The one that the panel has greeted. */
const greeted = entry('greeted mission', 0);
const greet: Step<Slot> = ({ entries }) => {
  const { missionId } = entries.get(mission);
  const isNew = missionId !== entries.get(greeted);
  entries.set(greeted, missionId);
  return isNew && missionId > 0 && [playSound('mission_sound'), set(`${missionPanel}.light`, 'flash')];
};

const updatePanel: Step<Slot> = ({ entries, host }) => {
  const now = entries.get(mission);
  const { missionId, goalLimit, spinLimit, progress, spins } = now;
  const left = Math.max(0, goalLimit - progress);
  return [
    greet,
    set(missionPanel, missionId ? 'show' : 'hide'),
    missionId > 0 && [
      set(`${missionPanel}.kind`, pictureOf(kindOf(now))),
      setText(`${missionPanel}.txt_mission`, missionText(host, kindOf(now), left)),
      setText(`${missionPanel}.txt_progress`, `${Math.min(progress, goalLimit)}/${goalLimit}`),
      setText(`${missionPanel}.level`, shareOf(progress, goalLimit)),
      setText(`${missionPanel}.txt_spins`, Math.max(0, spinLimit - spins)),
    ],
  ];
};
/** What a spin has brought is told before its reels stand. */
const showWhenReelsStand = (m: Slot): void => {
  if (m.areReelsStopped) m.beside('missions', updatePanel);
};

const toldDetail = lenient(int);
const detail = (raw: unknown) => toldDetail(raw) ?? 0;
const isInfoKnown = entry('mission info is known', false);
/** How the mission stands, as the chips service knows it. */
async function getMissionInfo(m: Slot): Promise<void> {
  const { host, entries, machine } = m;
  const names = [ids.mission, ids.missionSpins, ids.missionProgress];
  const before = entries.get(mission);
  const raw = await host.attempt(host.ask(ChipsServer.getRawDataByNativeName, { names, machineId: machine.id }));
  const data = raw?.data;
  if (!data) return;
  entries.set(isInfoKnown, true);
  const now = entries.get(mission);
  const told = data[ids.mission] === undefined ? undefined : reader(byKey(int))(data[ids.mission], ids.mission);
  entries.set(mission, {
    ...now,
    // What a spin has told meanwhile is newer.
    ...(now === before && { progress: detail(data[ids.missionProgress]), spins: detail(data[ids.missionSpins]) }),
    ...(told && {
      missionId: told[missionKeys.missionId] ?? 0,
      spinLimit: told[missionKeys.spinLimit] ?? 0,
      goalLimit: told[missionKeys.goalLimit] ?? 0,
    }),
  });
  showWhenReelsStand(m);
}

function logEndMissionMessageLost({ host }: Slot, missionId: number): void {
  const dataWithTags = [{ tag: 'missionId', value: String(missionId) }];
  host.publish(Metrics.counted, { key: 'machine_end_mission_message_lost', dataWithTags });
  log.warn(`BelfryMissions - End mission message lost, missionId=${missionId}`);
}

/** A mission that is over and still there at the next spin: its last message has not come. */
const mostIncorrectSpins = 1;
const incorrectSpins = entry('incorrect mission spins', 0);
const checkProgress = (m: Slot): void => {
  const { entries } = m;
  const now = entries.get(mission);
  if (!now.missionId && !entries.get(isInfoKnown)) m.host.start(() => getMissionInfo(m)); // the first question has failed
  const count = isOver(now) ? entries.get(incorrectSpins) + 1 : 0;
  entries.set(incorrectSpins, count);
  if (count <= mostIncorrectSpins) return;
  entries.set(incorrectSpins, 0);
  logEndMissionMessageLost(m, now.missionId);
  m.host.start(() => getMissionInfo(m));
};

const follow = (m: Slot): void => {
  const { host, entries } = m;
  const change = (changed: Partial<Mission>) => entries.set(mission, { ...entries.get(mission), ...changed });
  const onReceivedMissionData = ([first]: Missions) => {
    if (first) change({ ...first.amount, progress: 0, spins: 0 });
    entries.set(incorrectSpins, 0);
    showWhenReelsStand(m);
  };
  const onReceivedMissionProgressData = (missionProgress: Amounts) => {
    log.trace(`Belfry Square Mission Progress read ${JSON.stringify({ missionProgress })}`);
    for (const { id, amount } of missionProgress) {
      if (id === ids.missionSpins) change({ spins: amount });
      if (id === ids.missionProgress) change({ progress: amount });
    }
    showWhenReelsStand(m);
  };
  host.on(CurrentMission, ({ currentMission }) => onReceivedMissionData(currentMission));
  host.on(MissionProgress, ({ missionProgress }) => onReceivedMissionProgressData(missionProgress));
  host.on(TowerUpdate, ({ currentMission, missionProgress, bexwoldMissionProgress }) => {
    if (currentMission.length > 0) onReceivedMissionData(currentMission);
    onReceivedMissionProgressData([...missionProgress, ...bexwoldMissionProgress]);
  });
  answer(Belfry, {
    checkProgress: (_, missionId) => ({ isCorrect: entries.get(mission).missionId !== missionId || !isOver(entries.get(mission)) }),
  })(host);
  host.on(BonusGames.started, ({ type }) => type.startsWith(missionWheel) && entries.set(incorrectSpins, 0));
  const power = (isOn: boolean) => m.beside('mission power', set(`${missionPanel}.power`, isOn ? 'on' : 'off'));
  host.on(PowerUp.started, () => power(true));
  host.on(PowerUp.ended, () => power(false));
  host.on(PowerUp.changed, ({ progressModel }) => power(progressModel !== undefined));
  host.start(() => getMissionInfo(m));
};

/** So many symbols in so many spins, for a step up the tower. */
export const missions = feature({
  play: {
    init: (_, m) => [() => follow(m), updatePanel],
    afterReelsStop: () => updatePanel,
    beforeReelsStart: ({ next }) => next === 'spin' && checkProgress,
    idleEntered: () => updatePanel,
  },
  brings: { sounds: { mission_sound: 'scatter-1' } },
});
