import { cells, foundBySpin, keyOf, type Spin } from '../../machine/answer.ts';
import { movedTo } from '../../machine/kit/coins.ts';
import { persistentState } from '../../machine/kit/persistent-state.ts';
import { feature } from '../../machine/machine.ts';
import { add, flight, play, removeAll, set } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { money } from '../../machine/steps/money.ts';
import { locked } from '../../machine/steps/panel.ts';
import { storedCell } from '../../machine/wire/forms.ts';
import { list, maybe } from '../../runtime/record.ts';
import { par, type Step, wait } from '../../runtime/steps.ts';

export const [pouch, boomerang, wild] = [12, 13, 0];
/** On which the respins are played. */
export const respinField = 1;
export const respins = 3;
export const superFreeSpins = 1;

export const frameScene = 'slot/frames/pouch.object';
export const boomerangScene = 'slot/frames/boomerang.object';
export const boomerangNode = 'boomerang_flight';

/** A pouch leaves a frame in its cell, which stays there for everybody who plays this bet again. */
const record = 'frames';
export const frames = persistentState(record, list(storedCell));
const toldFrames = persistentState(record, maybe(list(storedCell)));

/** Where the server keeps no such record, the reels tell it. */
function collectPouches(spin: Spin): Partial<Spin> {
  const areOpened = spin.was === 'respin' && spin.next !== 'respin';
  if (toldFrames.at(spin) || (spin.was !== 'spin' && !areOpened)) return {};
  const found = areOpened ? [] : [...new Set([...frames.at(spin.before, spin.baseBet), ...cells(spin, pouch).map(keyOf)])];
  return { part: { ...spin.part, [record]: { [Math.round(spin.baseBet)]: found } } };
}

const frameOn = (cell: string) => `frame_${cell}`;
const wildOn = (cell: string) => `pouchWild_${cell}`;
const lay = (found: readonly string[]): Step<Slot> => [
  removeAll('frame_'),
  found.map((cell) => [add(frameScene, { as: frameOn(cell), on: cell }), set(frameOn(cell), 'rest')]),
];
const layChosen: Step<Slot> = (m) => lay(frames.chosen(m));
const cellsAt = (spin: Spin) => frames.at(spin);

const playsRespins = ({ route }: Spin) => route.next === 'reSpin';
/** For the three respins of a boomerang, the box waits until their lines have been shown. */
const endsRespins = ({ was, next, respins: { total } }: Spin): boolean => was === 'respin' && next !== 'respin' && total === respins;

/** What was in the pouches stands on the field of the respins. */
const jumpOut = (found: readonly string[], isNew: boolean): Step<Slot> =>
  par(
    ...found.map((cell, i) => {
      const on = movedTo(respinField, cell);
      return [isNew && wait(90 * i), add({ icon: wild }, { as: wildOn(cell), on }), isNew && play(wildOn(cell), 'land')];
    }),
  );

const throwBoomerang = (spin: Spin): Step<Slot> => {
  const [from] = cells(spin, boomerang).map(keyOf);
  return [
    from !== undefined && flight(boomerangScene, { from, to: 'fields', ms: 420, during: 'whirl' }),
    lay(cellsAt(spin)),
    play(boomerangNode, 'round'),
    par(...cellsAt(spin).map((cell) => play(frameOn(cell), 'open'))),
  ];
};

export const pouches = feature({
  play: {
    init: () => layChosen,
    betChosen: () => layChosen,
    afterReelsStop: (spin) => {
      const found = foundBySpin(spin, pouch);
      return (
        found.length > 0 && [
          par(...found.map((cell) => [add(frameScene, { as: frameOn(cell), on: cell }), play(frameOn(cell), 'appear')])),
          found.map((cell) => set(frameOn(cell), 'rest')),
        ]
      );
    },
    respinsBegin: (spin) => playsRespins(spin) && [locked(throwBoomerang(spin)), jumpOut(cellsAt(spin), true)],
    respinsRestore: (spin) => playsRespins(spin) && jumpOut(cellsAt(spin), false),
    afterWinLines: (spin) => endsRespins(spin) && money.catchUp,
    beforeReelsStart: (spin) => spin.route.next === 'coinGrab' && removeAll('pouchWild_'),
    endOfRespinsEntered: (spin) => !playsRespins(spin) && [removeAll('pouchWild_'), layChosen],
    idle: () => layChosen,
  },
  takes: [pouch, boomerang],
  brings: {
    converters: [collectPouches, frames.keep],
    pictures: { [pouch]: 'pouch', [boomerang]: 'boomerang-gold' },
    panel: { total: (spin) => (endsRespins(spin) ? undefined : spin.total) },
  },
});
