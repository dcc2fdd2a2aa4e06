import { COLOURS, INK, type Tones } from '../../../../assets/draw/colours.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import { box } from '../../../../assets/draw/shapes.ts';
import { solid } from '../../../../assets/draw/solid.ts';
import { lin, path, type Svg } from '../../../../assets/draw/svg.ts';
import { symbols } from '../../../../assets/draw/symbols.ts';
import type { Face } from '../../../../assets/faces/face.ts';
import { songIn } from '../../../../assets/faces/song.ts';
import { art, drawEach, drawing, icon, symbolDrawing } from '../../../../assets/package.ts';
import { bell, brass, mallet, reed, run } from '../../../../assets/sounds/instruments.ts';
import { effect } from '../../../../assets/sounds/track.ts';
import { worldOf } from '../../look/world.art.ts';
import { skins } from './skins.ts';

const gold = COLOURS.gold.slice(0, 3) as unknown as Tones;
const arrow = (): Svg => solid([{ d: 'M8 30H56V10L108 60L56 110V90H8z', c: gold, soft: 5 }], { line: 10 });
/** A bar of the poll, full. */
const votes = (): Svg => path(box(1, 1, 15, 32, 4), { fill: lin(['#b9f95a', '#3ec42a']), stroke: INK, 'stroke-width': 2 });

const show = (id: string, machine: number, light: Face['light'], hero: () => Svg) =>
  art(id, {
    pictures: {
      ...worldOf(machine, 'stage', light, { isNear: true }),
      ...drawEach({ grand: symbols.grand, major: symbols.major, minor: symbols.minor }, '', (draw) => symbolDrawing(290, draw)),
      ...drawEach({ 0: 'bar-chart', 1: 'scissors', 2: 'crystal-ball' }, 'help-', (name) => icon(name, 100)),
      arrow: drawing(116, 120, arrow, { over: 10 }),
      votes: drawing(17, 34, votes),
      hero: symbolDrawing(290, hero),
    },
    songs: { music: songIn('stage', machine, 96) },
    sounds: {
      question: effect(1.2, -18, (into) => run(into, [60, 63, 67, 72], 0.1, brass)),
      help: effect(0.9, -20, (into) => run(into, [72, 76, 79, 84], 0.07, bell)),
      // The host has a voice of reeds: cheerful, and in no language.
      hello: effect(1.6, -18, (into) => run(into, [64, 67, 71, 67, 72, 76], 0.17, reed)),
      host: effect(1.2, -21, (into) => run(into, [62, 66, 64, 69], 0.15, reed)),
      tick: effect(0.1, -26, (into) => mallet(into, { note: 80, length: 0.05 })),
    },
  });

export default [
  show(skins[0].assetsTag, 536, 'royal blue', symbols.microphone),
  show(skins[1].assetsTag, 643, 'magenta spotlights', () => noto('film-projector')),
];
