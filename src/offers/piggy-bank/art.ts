import { label } from '../../../assets/draw/letters.ts';
import { noto } from '../../../assets/draw/noto.ts';
import { at, each } from '../../../assets/draw/svg.ts';
import { coin } from '../../../assets/draw/treasure.ts';
import { art, drawEach, drawing } from '../../../assets/package.ts';
import { bell, hat, run, sparkle, thump } from '../../../assets/sounds/instruments.ts';
import { effect } from '../../../assets/sounds/track.ts';
import { crack, cracks, hammer, heap, piggy, plank, shard, skins, stage } from './piggy.art.ts';

const piggies = (name: string, scale: number) =>
  drawEach(skins, name, (skin) => drawing(400 * scale, 340 * scale, () => at(0, 0, scale, piggy(skin))));
const page = (draw: () => string) => drawing(600, 280, draw);

export default [
  art('Piggy/StatusBar/Indication', { pictures: piggies('', 0.2) }),
  art('Piggy/Arena', {
    pictures: {
      ...piggies('large-', 1),
      ...piggies('small-', 0.45),
      ...drawEach(cracks, 'crack-', (d) => drawing(400, 340, () => crack(d))),
      shard: drawing(100, 100, shard),
      hammer: drawing(256, 256, hammer, { over: 24 }),
      stage: drawing(460, 120, stage),
      plank: drawing(190, 30, plank),
      hoard: drawing(620, 220, () => at(0, 10, 1, heap(3)) + at(364, 10, 1, heap(3))),
      hero: drawing(340, 340, () => at(0, 118, 1.1, heap(3)) + at(94, 8, 0.92, hammer())),
    },
    sounds: {
      knock: effect(
        0.35,
        -20,
        (into) => (thump(into, { note: 62 }), hat(into, { band: 4200, length: 0.09 }), bell(into, { note: 93, length: 0.2 })),
      ),
      shatter: effect(1.8, -15, (into) => {
        thump(into, {});
        run(into, [100, 96, 103, 94, 99], 0.03, hat, { length: 0.16, band: 5200 });
        sparkle(into, 0.15, 1.1, 22);
        run(into, [72, 76, 79, 84], 0.09, bell, { at: 0.3 });
      }),
    },
  }),
  art('Piggy/Tutorial', {
    pictures: {
      spin: page(
        () =>
          at(20, 50, 0.85, noto('slot-machine')) +
          each(4, (i) => coin(222 + i * 48, 86 - 52 * Math.sin((i + 0.6) / 1.5), 20)) +
          at(320, 44, 0.68, piggy(skins.coins)),
      ),
      fill: page(() => at(0, 156, 0.35, piggy(skins.cards)) + at(130, 104, 0.5, piggy(skins.gems)) + at(316, 36, 0.7, piggy(skins.coins))),
      break: page(
        () =>
          at(0, 110, 0.8, heap(3)) +
          at(150, 30, 0.72, piggy(skins.coins), ...Object.values(cracks).map(crack)) +
          at(400, 14, 0.62, hammer()) +
          label('x4', 520, 250, 76),
      ),
    },
  }),
];
