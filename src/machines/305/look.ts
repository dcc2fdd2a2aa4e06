import { container, full, on, par, repeat, sound, type SourceNode, sprite, to } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { keyOf } from '../../machine/answer.ts';
import { cellsOf, likeSymbol, type Look, pictureOfIcon } from '../../machine/look/parts.ts';
import { coreScenes } from '../../machine/presentation.ts';
import { lowIcons, stateName, video, videoStates } from './serenade.ts';

/** Each of the four has a step of its own. */
const dances = [
  [to({ y: -18, angle: -9 }, 150), to({ y: 0, angle: 0 }, 150, 'in'), to({ y: -18, angle: 9 }, 150), to({ y: 0, angle: 0 }, 150, 'in')],
  [to({ x: -14 }, 130), to({ x: 14 }, 220), to({ x: 0 }, 130)],
  [to({ scaleX: -1 }, 260, 'linear'), to({ scaleX: 1 }, 260, 'linear')],
  [to({ scaleY: 0.78 }, 140), to({ scaleY: 1.14 }, 150), to({ scaleY: 1 }, 160)],
];

const singer = (icon: number, picture: string): SourceNode =>
  container(
    { id: `icon_${icon}`, states: { win: repeat(2, on('singer', dances[lowIcons.indexOf(icon)]!)) } },
    container(likeSymbol, sprite(`symbols/${picture}`, { id: 'singer', pivot: 'bottom' })),
  );

const petals = [0, 1, 2, 3, 4, 5, 6, 7];

/** In each cell a light with petals, of which every further rose gets more. */
const light = (cell: string): SourceNode =>
  container(
    { id: `light_${cell}`, alpha: 0, size: full },
    halo(250, '#ff8ab0', { blend: 'add' }),
    petals.map((i) => sprite('305/petal', { id: `petal_${cell}_${i}`, size: [34, 34], angle: i * 45, alpha: 0 })),
  );

const shine = (cell: string, animationNumber: number) => [
  sound(`scatter-${animationNumber + 1}`, 0.7),
  par(
    on(`light_${cell}`, to({ alpha: 1 }, 140)),
    ...petals
      .filter((i) => i % (3 - animationNumber) === 0)
      .map((i) =>
        on(
          `petal_${cell}_${i}`,
          par(to({ x: [0, 92 * Math.cos(i * 0.785)], y: [0, 84 * Math.sin(i * 0.785)] }, 620), to({ angle: [i * 45, i * 45 + 200] }, 620), [
            to({ alpha: 1 }, 100),
            to({ alpha: 0 }, 520, 'in'),
          ]),
        ),
      ),
  ),
];

export const look: Look = (_, machine) => {
  const states = videoStates(machine);
  return {
    around: {
      symbols: container(
        {
          id: video,
          states: {
            default: par(...[...new Set(states.map(keyOf))].map((cell) => on(`light_${cell}`, to({ alpha: 0 }, 200)))),
            ...Object.fromEntries(states.map((each) => [stateName(each), shine(keyOf(each), each.animationNumber)])),
          },
        },
        cellsOf(machine, light),
      ),
    },
    scenes: {
      [coreScenes.icons]: container(
        {},
        lowIcons.map((icon) => singer(icon, pictureOfIcon(machine, icon))),
      ),
    },
  };
};
