import { art, drawing, drawEach, icon, symbolDrawing } from '../../../../assets/package.ts';
import { bell, run, sparkle } from '../../../../assets/sounds/instruments.ts';
import { effect } from '../../../../assets/sounds/track.ts';
import { range } from '../../../runtime/numbers.ts';
import { chestNames, difficultyChest, islandCount, islandWorld, missionPlank, seaChart, ship, winHeader } from './voyage.art.ts';

const planks = [
  { tones: ['#3ccbe0', '#1484b8'], thing: 'spiral-shell' },
  { tones: ['#ffb04a', '#d0601c'], thing: 'crab' },
  { tones: ['#c07af0', '#6a2cb8'], thing: 'blowfish' },
];
const numbered = <T>(values: readonly T[]) => Object.fromEntries(values.map((value, i) => [i, value]));
const chests = (name: string, size: number, isOpen: boolean) =>
  drawEach(Object.fromEntries(chestNames.map((each) => [each, each])), name, (each) =>
    symbolDrawing(size, () => difficultyChest(each, isOpen)),
  );
const islands = numbered(range(islandCount));

export default [
  art('GlimQuestV3/FeatureWidget', {
    pictures: { logo: symbolDrawing(96, ship), booster: icon('compass', 96), shell: icon('spiral-shell', 64) },
  }),
  art('GlimQuestV3/DynamicFrame', {
    pictures: { coast: drawing(688, 484, () => islandWorld(0, 688, 484), { over: 0, maxScale: 1 }), ship: symbolDrawing(230, ship) },
  }),
  art('GlimQuestV3', {
    pictures: {
      ship: symbolDrawing(332, ship),
      harbour: icon('anchor', 64),
      chart: drawing(800, 600, () => seaChart(800, 600), { maxScale: 1 }),
      ...drawEach(islands, 'island-', (i) => drawing(800, 560, () => islandWorld(i, 800, 560), { over: 0, maxScale: 1 })),
      ...drawEach(numbered(planks), 'mission-', ({ tones, thing }) => drawing(600, 92, () => missionPlank(600, 92, tones, thing))),
      ...chests('chest-', 180, false),
      'win-header': drawing(620, 104, winHeader),
    },
  }),
  art('quest_arena_final_win', {
    pictures: { ...chests('closed-', 300, false), ...chests('open-', 360, true) },
    sounds: {
      ashore: effect(1.4, -20, (into) => {
        run(into, [60, 67, 72, 76, 79, 84], 0.08, bell);
        sparkle(into, 0.5, 0.7, 10);
      }),
    },
  }),
  art('quest_free_spins', { pictures: { ship: symbolDrawing(180, ship) } }),
  art('quest_ambient', { pictures: { butterfly: icon('butterfly', 64) } }),
  art('quest_ambient_halloween', { pictures: { bat: icon('bat', 64) } }),
];
