import type { Spin } from '../../machine/answer.ts';
import { entry } from '../../machine/entries.ts';
import { atChosen } from '../../machine/kit/at-bet.ts';
import { feature } from '../../machine/machine.ts';
import { progressive } from '../../machine/progressive.ts';
import { add, move, play, set, setValue, tap, setText } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { locked } from '../../machine/steps/panel.ts';
import { Random } from '../../runtime/random.ts';
import { type Step, wait } from '../../runtime/steps.ts';
import {
  anchorAfterBonus,
  anchorFor,
  extraFsValuesIn,
  freeSpinsAt,
  getCurrentMapStep,
  getNextMapModeId,
  hasMap,
  isReceivedExtraFs,
  mapConfigIn,
  nextFreeSpinPosition,
  transitionTo,
  winKindOf,
} from './bonus-map.ts';

export const scene = 'slot/popups/map/scene.object';
export const [holder, mapIcons, openButton] = ['map_holder', 'map_icons', 'lock_progress_button_map'] as const;

/** Units from one position to the next, and from the strip's edge to the first. */
export const [apart, startShift] = [150, 90] as const;
const xOf = (position: number): number => startShift + apart * (position - 1);

const map = 'map';
const node = (id: string) => `${map}.${id}`;
const building = 'map is built';
const random = new Random(); // only for looks
const isUnlocked = entry('map can be opened', false);

const openMap = play(map, 'open');
const closeMap = play(map, 'close');
const scrolling = (enabled: boolean) => setValue(node('strip'), { enabled });
const scrollTo = (anchor: number) => setValue(node('strip'), { scrollX: anchor ? xOf(anchor) - startShift : 0 });

const positionsOf = (spin: Spin) => Array.from({ length: mapConfigIn(spin).allPositionsCount }, (_, i) => i + 1);
const itemAt = (position: number) => node(`item_${position - 1}`);
const itemStates = (spin: Spin, step: number) => positionsOf(spin).map((each) => set(itemAt(each), each <= step ? 'passed' : 'waiting'));
const refreshFsBlocks = (spin: Spin, from: number) =>
  mapConfigIn(spin)
    .fsPositions.filter((position) => position > from)
    .map((position) => setText(`${itemAt(position)}.txt_freeSpins`, freeSpinsAt(position, mapConfigIn(spin), extraFsValuesIn(spin))));

const moveToCorrectPosition = (spin: Spin, step: number) => [
  scrollTo(anchorFor(step, mapConfigIn(spin))),
  move(node('selector'), itemAt(Math.max(1, step))),
];
const settle = (spin: Spin, step: number) => [itemStates(spin, step), set(node('selector'), 'default'), moveToCorrectPosition(spin, step)];

const updateSelector = (spin: Spin, step: number): Step<Slot> => [
  set(node('selector_voice'), `play_${random.next(2)}`),
  play(node('selector'), `transition${transitionTo(step, mapConfigIn(spin))}`),
];
const showWin = (spin: Spin, position: number): Step<Slot> => [
  move(node('win'), itemAt(position)),
  play(node('win'), `win_${winKindOf(position, mapConfigIn(spin))}`),
  set(node('win'), 'default'),
  set(node('selector_voice'), 'default'),
];

/** The map opens over the reels by itself, and the player can't push it meanwhile. */
const shown = (...steps: Step<Slot>[]): Step<Slot> => [scrolling(false), openMap, wait(1000), steps, wait(1000), scrolling(true), closeMap];

const afterCompleteProgressive = (spin: Spin, step: number): Step<Slot> => [
  moveToCorrectPosition(spin, Math.max(0, step - 1)),
  shown(updateSelector(spin, step), showWin(spin, step)),
  settle(spin, step),
];
function afterBonus(spin: Spin, step: number): Step<Slot> {
  const position = nextFreeSpinPosition(step, mapConfigIn(spin));
  const anchor = anchorAfterBonus(step, position, mapConfigIn(spin));
  return (
    position > 0 && [scrollTo(anchor), shown(showWin(spin, position), refreshFsBlocks(spin, anchor)), moveToCorrectPosition(spin, step)]
  );
}
const afterFreeSpins = (spin: Spin, step: number): Step<Slot> => [shown(refreshFsBlocks(spin, step)), settle(spin, step)];

/** The icon beside the reels says which game waits at the next position, and how many free spins at the next island. */
const setActualInfo = (spin: Spin): Step<Slot> => {
  const [step, config] = [getCurrentMapStep(spin), mapConfigIn(spin)];
  const island = nextFreeSpinPosition(step, config) || config.fsPositions[0]!;
  return [
    setText('txt_mapFreeSpins', freeSpinsAt(island, config, extraFsValuesIn(spin))),
    () => set(mapIcons, `map_game_${getNextMapModeId(step, config)}`),
  ];
};
const lockOpenMap: Step<Slot> = [(m) => m.entries.set(isUnlocked, false), setValue(openButton, { enabled: false }), set(openButton, 'dis')];
const unlockOpenMap: Step<Slot> = [(m) => m.entries.set(isUnlocked, true), setValue(openButton, { enabled: true }), set(openButton, 'up')];

const initMap = (spin: Spin): Step<Slot> => [
  add(scene, { as: map, holder }),
  positionsOf(spin).map((each) => [
    setText(`${itemAt(each)}.item_num`, each),
    set(`${itemAt(each)}.thing`, `kind_${winKindOf(each, mapConfigIn(spin))}`),
    setValue(itemAt(each), { visible: true }),
  ]),
  setValue(`${itemAt(mapConfigIn(spin).allPositionsCount)}.way`, { visible: false }),
  refreshFsBlocks(spin, 0),
  settle(spin, getCurrentMapStep(spin)),
];

const built = ({ channels }: Slot) => channels.finished(building);

/** The player looks round on the map, until they close it. */
const browse: Step<Slot> = (m) =>
  m.entries.get(isUnlocked) && [moveToCorrectPosition(m.spin, getCurrentMapStep(atChosen(m))), openMap, tap([node('btn_close')]), closeMap];

/** Each bet has a map of its own. */
const showChosen: Step<Slot> = (m) => {
  const spin = atChosen(m);
  const step = getCurrentMapStep(spin);
  return m.entries.get(isUnlocked) && [setActualInfo(spin), refreshFsBlocks(spin, 0), settle(spin, step)];
};

/** A row of positions along which the ship sails, one for each full meter. List it after the games to which they lead. */
export const bonusMap = feature({
  play: {
    init: (spin, m) => [
      lockOpenMap,
      hasMap(spin) && (() => m.beside(building, [setActualInfo(atChosen(m)), initMap(atChosen(m)), unlockOpenMap])),
    ],
    betChosen: () => showChosen,
    afterWinLines: (spin, m) =>
      hasMap(spin) && progressive(spin, 0).isJustFinished && locked(built(m), afterCompleteProgressive(spin, getCurrentMapStep(spin))),
    bonus: (spin, m) =>
      hasMap(spin) && [
        // What the game has left there, not the answer that has led to it.
        () => isReceivedExtraFs(m.spin) && locked(built(m), afterBonus(m.spin, getCurrentMapStep(m.spin))),
        unlockOpenMap,
        () => setActualInfo(m.spin),
      ],
    freeSpinsEnd: (spin, m) => hasMap(spin) && [locked(built(m), afterFreeSpins(spin, getCurrentMapStep(spin))), setActualInfo(spin)],
  },
  brings: { buttons: { [openButton]: browse } },
});
