import { foundBySpin, type Spin } from '../../machine/answer.ts';
import { bet } from '../../machine/entries.ts';
import { atChosen } from '../../machine/kit/at-bet.ts';
import { coinAt } from '../../machine/kit/coins.ts';
import { fly } from '../../machine/kit/icons.ts';
import { feature } from '../../machine/machine.ts';
import { play, set, type Texts } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { hasOwnSize } from '../../machine/wire/fitted.ts';
import { Random } from '../../runtime/random.ts';
import { par } from '../../runtime/steps.ts';
import { leaveChips } from './board.ts';
import { mapButton } from './progress-map.ts';
import { captionOf, cargoIcons, cargos, colours, combinationIn, isBoxOffered, landedIn, type Cargo, wagonsInBox } from './train.ts';

/** The start scene spells one of them in its own way. */
const colourInScene = (cargo: Cargo) => (cargo === 'booster' ? 'purpul' : colours[cargo]);
export const captionNode = (cargo: Cargo) => (cargo === 'chipValue' ? 'value_txt' : `${colourInScene(cargo)}_txt`);
export const wagonStates = Object.fromEntries(cargos.map((cargo) => [colourInScene(cargo), cargo]));

/** So many wagons follow the engine, each in the colour of what it holds. */
export function startTexts(spin: Spin): Texts {
  const wagons = combinationIn(spin);
  return {
    trains: { state: `train_${wagons.length}` },
    popups: { state: `popup_${wagons.length}` },
    ...Object.fromEntries(
      wagons.flatMap(({ cargo, carriageId, value }) => [
        [`wagon_${carriageId}`, { state: colourInScene(cargo) }],
        [`wagon_${carriageId}.${captionNode(cargo)}`, captionOf(cargo, value, spin.baseBet)],
      ]),
    ),
  };
}

/** The box says what each wagon of the train that it stops holds. */
export const boxTexts = (m: Slot): Texts =>
  Object.fromEntries(
    wagonsInBox(atChosen(m)).flatMap(({ cargo, carriageId, value }) => [
      [`wagon_${carriageId}`, { state: colours[cargo] }],
      [`wagon_${carriageId}.${cargo}_txt`, captionOf(cargo, value, m.baseOf(m.entries.get(bet)))],
    ]),
  );

/** Reels on which nothing wins, each from the top: nobody looks for a prize when the robbers come home. */
const noWinCombinations = [
  [2, 6, 3, 9, 10, 8, 4, 9, 10, 1, 7, 2, 3, 10, 10],
  [5, 9, 2, 3, 8, 7, 10, 4, 6, 2, 5, 9, 8, 6, 3],
  [8, 4, 10, 2, 9, 5, 7, 3, 6, 10, 1, 4, 6, 2, 9],
] as const;

const random = new Random(); // only for looks
const comeHome = () => {
  const icons = random.pick(noWinCombinations)!;
  return ({ screen, machine }: Slot) =>
    hasOwnSize(machine) &&
    screen.show(
      0,
      [0, 1, 2, 3, 4].map((reel) => icons.slice(3 * reel, 3 * reel + 3)),
    );
};

export const boxLight = 'boxLight';
const showOffer = (spin: Spin) => set(boxLight, isBoxOffered(spin) ? 'on' : 'off');
const rest = (spin: Spin) => [showOffer(spin), leaveChips(spin)];

/** What lands on the reels is loaded: the map shows it. List it after the coin grab, whose board it clears. */
export const cargo = feature({
  play: {
    afterReelsStop: (spin: Spin) => {
      const found = foundBySpin(spin, ...Object.values(cargoIcons));
      return [
        par(...landedIn(spin).map((cell) => play(coinAt(cell), 'twinkle'))),
        leaveChips(spin),
        found.length > 0 && [fly(found, mapButton), play(mapButton, 'loaded')],
      ];
    },
    respinsEnd: comeHome,
    init: rest,
    idle: rest,
    betChosen: leaveChips,
    beforeReelsStart: () => set(boxLight, 'off'),
  },
  takes: Object.values(cargoIcons),
  brings: { pictures: Object.fromEntries(cargos.map((cargo) => [cargoIcons[cargo], `wagon-${colours[cargo]}`])) },
});
