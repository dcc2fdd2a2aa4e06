import { keyOf } from '../../machine/answer.ts';
import { kept, keptForBet } from '../../machine/stand-in/kept.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { type FramesModel, spinTarget } from './frames.ts';
import { note, planet, planetReels, wild, wholePlanet } from './icons.ts';
import { usualFreeSpins } from './machine.ts';

const starChance = 0.1;
const planetChance = 0.02;
/** Of notes all round the planet: so many would never land there by themselves. */
const notesChance = 0.06;
const orbitRoute = 'reSpin';

interface Frames {
  positions: string[];
  spins: number;
}
const ofBets = keptForBet('frames', (): Frames => ({ positions: [], spins: 0 }));
const ofSeries = kept('frames of free spins', (): Frames => ({ positions: [], spins: 0 }));
const promised = new WeakSet<ServerSpin>();
/** Where wilds have landed, and where a star has brought one. */
const landed = new WeakMap<ServerSpin, { readonly newWildPositions: string[]; readonly randomWildPositions: string[] }>();

/** Asked for with the planet, for its respin. */
const notesToCome = kept('notes round the planet', () => ({ areDue: false }));
const aroundPlanet = ['P_0_0', 'P_0_2', 'P_3_0', 'P_3_2', 'P_4_0', 'P_4_1'];

const isFree = (spin: ServerSpin, cell: string) => spin.rulebook.paying.includes(spin.iconAt(cell));
const isWholePlanet = (spin: ServerSpin) => planetReels.every((reel) => spin.fields[0]![reel]!.every((icon) => icon === planet));

function gather(spin: ServerSpin): void {
  const isInSeries = spin.kind === 'freeSpin';
  const mine = isInSeries ? ofSeries(spin) : ofBets(spin);
  const randomWildPositions: string[] = [];
  if (promised.has(spin) || spin.random.chance(starChance)) {
    const cell = spin.random.pick(spin.cells.filter((each) => isFree(spin, each) && !mine.positions.includes(each)));
    if (cell !== undefined) {
      spin.set(cell, wild);
      randomWildPositions.push(cell);
    }
  }
  const newWildPositions = spin.find(wild).filter((cell) => !randomWildPositions.includes(cell));
  mine.positions = [...new Set([...mine.positions, ...newWildPositions, ...randomWildPositions])];
  landed.set(spin, { newWildPositions, randomWildPositions });
  const isLast = isInSeries ? spin.state.freeSpins.left === 0 : ++mine.spins === spinTarget;
  if (!isLast) return;
  for (const cell of mine.positions) if (isFree(spin, cell)) spin.change(cell, wild);
  Object.assign(mine, { positions: [], spins: 0 });
}

const told = ({ positions, spins }: Frames, bet: number): FramesModel => ({ bet, positions, spinCounter: spins, spinTarget });

export const serverRules: ServerRules = {
  icons: { [wholePlanet.substitute]: 0 },
  features: {
    skyFrames: {
      always: (spin) => {
        if (spin.freeSpinsWon > 0 && spin.kind === 'spin') Object.assign(ofSeries(spin), { positions: [], spins: 0 });
        if (spin.turnsReels) gather(spin);
      },
      tell: (spin) => {
        ofBets(spin);
        const { freeSpins, anteFactor } = spin.state;
        const ofEach = Object.entries(ofBets.all(spin)).map(([bet, mine]) => told(mine, Math.round(Number(bet) * anteFactor)));
        spin.own['frames'] = {
          ...(landed.get(spin) ?? { newWildPositions: [], randomWildPositions: [] }),
          frames: [
            ...(freeSpins.total
              ? [{ ...told(ofSeries(spin), 0), spinCounter: freeSpins.total - freeSpins.left, spinTarget: freeSpins.total }]
              : []),
            ...ofEach,
          ],
        };
      },
      deals: {
        star: (spin) => void promised.add(spin),
        fullFrames: (spin) => {
          Object.assign(spin.kind === 'spin' ? ofBets(spin) : ofSeries(spin), {
            positions: ['P_0_1', 'P_1_1', 'P_3_1'],
            spins: spinTarget - 1,
          });
        },
      },
    },
    orbit: {
      always: (spin) => {
        const { grid, random, state, deal } = spin;
        if (spin.route === orbitRoute) {
          const notes = notesToCome(spin);
          if (notes.areDue || spin.random.chance(notesChance)) for (const cell of aroundPlanet) spin.set(cell, note);
          notes.areDue = false;
          for (const reel of planetReels) for (const line of [0, 1, 2]) spin.change(keyOf({ reel, line }), planet, 'previousStickyIcons');
          return;
        }
        if (!spin.turnsReels) return;
        const cells = planetReels.flatMap((reel) => [0, 1, 2].map((line) => keyOf({ reel, line })));
        if (!deal && random.chance(planetChance) && cells.every((cell) => isFree(spin, cell)))
          for (const reel of planetReels) grid[reel]!.fill(planet);
        if (isWholePlanet(spin)) state.respins = { left: 1, total: 1, route: orbitRoute };
      },
      deals: {
        planet: ({ grid }) => planetReels.forEach((reel) => grid[reel]!.fill(planet)),
        notesRoundPlanet: (spin) => {
          planetReels.forEach((reel) => spin.grid[reel]!.fill(planet));
          notesToCome(spin).areDue = true;
        },
      },
    },
    freeSpins: { deals: { frames: (spin) => spin.winFreeSpins(usualFreeSpins) } },
  },
};
