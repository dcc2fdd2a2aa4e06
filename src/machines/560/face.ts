import { oval } from '../../../assets/draw/shapes.ts';
import { each, lin, path, round2, type Svg } from '../../../assets/draw/svg.ts';
import { symbols } from '../../../assets/draw/symbols.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { drawing, symbolDrawing } from '../../../assets/package.ts';

/** The front of a breaker, from its crest on the right down to the foam that it leaves behind. */
const wave = (): Svg => {
  const front =
    'M0 300Q240 210 420 250T760 130Q930 30 1090 116Q1190 176 1150 286Q1110 372 1030 336Q1086 300 1060 236Q1000 170 924 268Q860 420 980 640L1060 800H0z';
  const foam = each(26, (i) => {
    const [x, y] = [40 + i * 41, 292 - 190 * Math.sin(Math.max(0, i - 8) / 12) + (i % 3) * 12];
    return path(oval(x, y, 34 - (i % 4) * 4), { fill: '#ffffff', opacity: 0.92 });
  });
  const streaks = each(7, (i) =>
    path(`M${40 + 120 * i} ${round2(420 + (i % 3) * 60)}q90 -50 190 -20q-90 8 -190 20z`, { fill: '#dff8ff', opacity: 0.5 }),
  );
  return path(front, { fill: lin(['#e8fbff', '#5cc0ec', '#1c5cb4', '#10287c']), stroke: '#0c1c58', 'stroke-width': 10 }) + streaks + foam;
};

export default [
  {
    machine: 560,
    name: 'Paddling Home',
    level: 27,
    scenery: 'beach',
    light: 'silver moonlight',
    frame: 'crystal',
    symbols: ['own:turtle', 'egg', 'own:starfish', 'spiral-shell', 'water-wave'],
    tune: { beatsAMinute: 98, root: 61, scale: 'lydian', lead: 'pluck', beat: 'soft', seed: 560 },
    pictures: { turtle: symbolDrawing(190, () => symbols.turtle()), wave: drawing(1200, 800, wave, { maxScale: 0.7 }) },
  },
] satisfies Face[];
