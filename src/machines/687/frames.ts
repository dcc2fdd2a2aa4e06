import { keyOf, own, type Spin } from '../../machine/answer.ts';
import { sendEvent } from '../../machine/kit/bus.ts';
import { stamp } from '../../machine/kit/coins.ts';
import { undoChanges } from '../../machine/kit/wilds.ts';
import { feature, fieldsOf, type Machine } from '../../machine/machine.ts';
import { play, playSound, replaceIcon, set } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { event, topic } from '../../runtime/bus.ts';
import { range } from '../../runtime/numbers.ts';
import { flag, int, list, maybe, type Of } from '../../runtime/record.ts';
import { par, type Step, wait } from '../../runtime/steps.ts';

/** Ovens stand on these fields, and each of their levels bakes better: clay, iron, gold. */
export const ovenFields = [1, 2] as const;
export const levels = [0, 1, 2] as const;
export const maxGatesLevel = 2;

const framePrefix = 'frame_';
export const frameKind = (level: number) => `${framePrefix}${level}`;
export const frameAt = (cell: string) => `oven_${cell}`;
export const effectNode = (field: number) => `oven_effect_${field}`;
export const effectStates: Readonly<Record<number, string>> = { 0: 'clay', 1: 'iron', 2: 'golden' };

const sounds = { doorsClosing: 'oven_close', doorsOpen: 'oven_open', winFrame: 'oven_win', goldenWinFrame: 'oven_win_golden' } as const;
const delays = { doorsOpening: 350, goldenDoorsOpening: 900, openDoors: 450 } as const; // ms

const place = { gameFieldIndex: int, reelIndex: int, lineIndex: int };
const updated = { location: place, newIconId: int };
const frames = own('frames', {
  standing: list({ location: place, level: int }),
  update: maybe({
    hasUpdates: flag,
    isGoldenMode: flag,
    appearedFrames: list(updated),
    upgradedFirstLevelFrames: list(updated),
    upgradedSecondLevelFrames: list(updated),
  }),
});

const OvenFrames = topic('GB.Machines:OvenFrames', {
  /** Ovens of this level have come, or have reached it. */
  changed: event<{ level: number }>('FramesChanged'),
});
type Place = Of<typeof place>;
type Updated = Of<typeof updated>;
export type Update = NonNullable<ReturnType<typeof frames>['update']>;

const cellOf = ({ gameFieldIndex: field, reelIndex: reel, lineIndex: line }: Place) => ({ field, reel, line });
const nodeOf = ({ location }: { readonly location: Place }) => frameAt(keyOf(cellOf(location)));

/** The symbol in it turns into what the oven bakes, while its frame comes or gets better. */
const updateFrames = (list: readonly Updated[], level: number, isAppearance: boolean): Step<Slot> =>
  list.length > 0 && [
    par(...list.map((frame) => set(`${nodeOf(frame)}.level`, frameKind(level)))),
    par(
      ...list.map((frame) => play(nodeOf(frame), isAppearance ? 'appear' : 'upgrade')),
      ...list.map(({ location, newIconId }) => replaceIcon(cellOf(location), newIconId)),
      sendEvent(OvenFrames.changed, { level }),
    ),
  ];

const buildUpdate = (update: Update | undefined): Step<Slot> =>
  !!update?.hasUpdates &&
  par(
    updateFrames(update.appearedFrames, update.isGoldenMode ? maxGatesLevel : 0, true),
    updateFrames(update.upgradedFirstLevelFrames, 1, false),
    updateFrames(update.upgradedSecondLevelFrames, 2, false),
  );

/** Doors close over all ovens, and open again level by level, the golden ones last. */
export function buildReward(spin: Spin): Step<Slot> {
  const { standing } = frames(spin);
  if (!standing.length) return undefined;
  const values = spin.values.map((value) => stamp(frameAt(value.position), value));
  const open = (level: number): Step<Slot> => {
    const ofLevel = standing.filter((frame) => frame.level === level);
    const isGolden = level === maxGatesLevel;
    const effect = (field: number) =>
      ofLevel.some(({ location }) => location.gameFieldIndex === field) && [
        set(effectNode(field), effectStates[level] ?? ''),
        playSound(isGolden ? sounds.goldenWinFrame : sounds.winFrame),
        wait(delays.openDoors),
      ];
    return (
      ofLevel.length > 0 && [
        par(...ovenFields.map(effect)),
        wait(isGolden ? delays.goldenDoorsOpening : delays.doorsOpening),
        playSound(sounds.doorsOpen),
        par(...ofLevel.map((frame) => play(nodeOf(frame), 'open'))),
      ]
    );
  };
  return [
    playSound(sounds.doorsClosing),
    par(...standing.map((frame) => play(nodeOf(frame), 'close'))),
    values,
    levels.map(open),
    par(...standing.map((frame) => play(nodeOf(frame), 'collect'))),
  ];
}

export const clearFrames: Step<Slot> = ({ screen, machine }) => [
  ovenFields.map((field) => [
    set(effectNode(field), 'default'),
    cellsOn(field, machine).map((cell) => () => screen.set(frameAt(cell), 'default')),
  ]),
];
const cellsOn = (field: number, machine: Machine) => {
  const { reels, rows } = fieldsOf(machine)[field]!;
  return range(reels).flatMap((reel) => range(rows).map((line) => keyOf({ field, reel, line })));
};

const lay = (spin: Spin): Step<Slot> =>
  spin.next === 'respin' &&
  frames(spin).standing.map((frame) => [set(`${nodeOf(frame)}.level`, frameKind(frame.level)), set(nodeOf(frame), 'static')]);

export const ovenFrames = feature({
  play: {
    respinsRestore: lay,
    afterReelsStop: (spin: Spin) => spin.was === 'respin' && buildUpdate(frames(spin).update),
  },
  brings: {
    stops: [undoChanges],
    sounds: {
      [sounds.doorsClosing]: '687/doors',
      [sounds.doorsOpen]: 'scatter-2',
      [sounds.winFrame]: 'win-2',
      [sounds.goldenWinFrame]: 'win-3',
    },
  },
});
