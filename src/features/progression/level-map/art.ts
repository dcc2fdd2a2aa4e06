import { art, drawEach, drawing, symbolDrawing } from '../../../../assets/package.ts';
import { bell, chord, run, sparkle } from '../../../../assets/sounds/instruments.ts';
import { effect } from '../../../../assets/sounds/track.ts';
import { cityGate, countrySlice, figures, mapLogo } from './country.art.ts';
import { bends, land, step } from './theme.ts';

const slices = Object.fromEntries(Array.from({ length: bends }, (_, i) => [i, i]));

export default [
  art('LevelMap/Widget', {
    pictures: { logo: symbolDrawing(96, mapLogo), ...drawEach(figures, '', (figure) => symbolDrawing(96, figure)) },
  }),
  art('LevelMap/Popups', {
    pictures: {
      ...drawEach(slices, 'lying-', (i) => drawing(step + 2, land.lying.width, () => countrySlice(i, false), { over: 0, maxScale: 1.5 })),
      ...drawEach(slices, 'upright-', (i) =>
        drawing(land.upright.width, step + 2, () => countrySlice(i, true), { over: 0, maxScale: 1.5 }),
      ),
      gate: drawing(260, 260, cityGate, { over: 16 }),
    },
    sounds: { step: effect(0.25, -26, (into) => bell(into, { note: 76, length: 0.12 })) },
  }),
  art('LevelMap/Popups/NewFeature', {
    pictures: drawEach(figures, '', (figure) => symbolDrawing(230, figure)),
    sounds: {
      unlocked: effect(1.5, -18, (into) => {
        run(into, [67, 71, 74, 79], 0.08, bell);
        chord(into, [67, 74, 79, 83], bell, { at: 0.36 });
        sparkle(into, 0.4, 0.9, 12);
      }),
    },
  }),
];
