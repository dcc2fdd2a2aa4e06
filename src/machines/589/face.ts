import { each, lin, line, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { drawing, icon } from '../../../assets/package.ts';
import { sparkle, thump } from '../../../assets/sounds/instruments.ts';
import { effect } from '../../../assets/sounds/track.ts';

const rainbow = ['#ff6a8a', '#ffb03c', '#ffee5a', '#6ae06a', '#5ac8ff', '#b07aff'];
/** It fades behind the one that runs. */
const trail = (): Svg =>
  each(rainbow.length, (i) => {
    const colour = rainbow[i]!;
    const fading = lin(
      [
        [colour, 0, 0],
        [colour, 0.5, 0.7],
        [colour, 1, 1],
      ],
      [0, 0, 1, 0],
    );
    return line(`M8 ${40 + 15 * i}C120 ${10 + 15 * i} 240 ${70 + 15 * i} 412 ${30 + 15 * i}`, fading, 15);
  });

export default [
  {
    machine: 589,
    name: 'Pastel Gallop',
    level: 1,
    scenery: 'clouds',
    light: 'pink dawn',
    frame: 'icing',
    symbols: ['unicorn', 'rainbow', 'magic-wand', 'sparkling-heart', 'glowing-star'],
    moreSymbols: { carousel: 'carousel-horse' },
    tune: { beatsAMinute: 87, root: 60, scale: 'minor', lead: 'bell', beat: 'soft', seed: 589 },
    pictures: { unicorn: icon('unicorn', 230), trail: drawing(420, 150, trail) },
    sounds: {
      hooves: effect(1.6, -19, (into) => {
        for (let at = 0; at < 1.5; at += 0.3) for (const beat of [0, 0.08, 0.15]) thump(into, { at: at + beat, level: 0.5 });
        sparkle(into, 0, 1.5, 14);
      }),
    },
  },
] satisfies Face[];
