import { noto } from '../../../assets/draw/noto.ts';
import { oval, poly } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { at, type Stop, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { icon, symbolDrawing } from '../../../assets/package.ts';

type Tones = readonly [Stop, Stop, Stop];
const blue: Tones = ['#c0f0ff', '#2c8cf8', '#0c2c88'];
const gold: Tones = ['#fff8b0', '#ffc02c', '#a85404'];

const sapphire = (): Svg =>
  solid([
    { d: poly([[128, 12], [222, 74], [222, 178], [128, 244], [34, 178], [34, 74]]), c: blue, soft: 9 }, // prettier-ignore
    { d: poly([[128, 52], [186, 90], [186, 162], [128, 202], [70, 162], [70, 90]]), c: ['#e8fbff', '#6cbcff', '#1c5cd8'], soft: 7, seam: 5 }, // prettier-ignore
  ]);
const bar = (y: number, x = 0) => [
  { d: `M${64 + x} ${y}H${192 + x}L${206 + x} ${y + 30}H${50 + x}z`, c: ['#fffbd0', '#ffdc68', '#e89a1c'] as Tones, soft: 4, seam: 6 },
  { d: `M${50 + x} ${y + 30}H${206 + x}L${222 + x} ${y + 84}H${34 + x}z`, c: gold, soft: 7, seam: 5 },
];
const goldBars = (): Svg => solid([...bar(148, -6), ...bar(44, 6)]);
/** With a sack over the shoulder. */
const thief = (): Svg =>
  solid([{ d: 'M150 96Q250 60 246 168Q240 236 172 226Q130 214 136 152z', c: ['#d8b080', '#9a6838', '#4c2c10'], soft: 9 }]) +
  at(0, 34, 0.8, noto('raccoon')) +
  solid([{ d: oval(212, 92, 12), c: gold, round: true }], { line: 8, drop: false });

export default [
  {
    machine: 592,
    name: 'Tiptoe Past Alarms',
    level: 10,
    scenery: 'vault',
    light: 'red spotlights',
    frame: 'neon',
    symbols: ['police-car-light', 'raccoon', 'money-bag', 'flashlight', 'own:diamond'],
    tune: { beatsAMinute: 92, root: 55, scale: 'minor', lead: 'pluck', beat: 'soft', seed: 592 },
    moreSymbols: { sapphire, gold: goldBars },
    pictures: {
      thief: symbolDrawing(140, thief),
      sapphire: symbolDrawing(64, sapphire),
      gold: symbolDrawing(72, goldBars),
      torch: icon('flashlight', 120),
    },
  },
] satisfies Face[];
