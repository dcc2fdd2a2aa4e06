import { landscape } from '../../../../assets/faces/landscape.ts';
import { art, drawEach, drawing, icon, symbolDrawing } from '../../../../assets/package.ts';
import { bell, brass, crash, hat, thump } from '../../../../assets/sounds/instruments.ts';
import { effect } from '../../../../assets/sounds/track.ts';
import { boxSounds } from '../../../framework/look/boxes.art.ts';
import { beam, mirrorBall, pods } from './pods.art.ts';

export default [
  // Apart, since lobby and machines show them without the party's screen.
  art('VuzuRorOvaze/InMachineIndication', {
    pictures: {
      ball: symbolDrawing(160, mirrorBall),
      ...drawEach(pods, 'pod-', (pod) => symbolDrawing(128, () => pod.front() + pod.lid())),
    },
  }),
  art('VuzuRorOvaze', {
    pictures: {
      ...Object.assign(
        {},
        ...Object.entries(pods).map(([type, { inside, front, lid }]) =>
          drawEach({ inside, front, lid }, `pod-${type}-`, (draw) => symbolDrawing(220, draw)),
        ),
      ),
      hero: symbolDrawing(332, mirrorBall),
      ...landscape('disco', { machine: 391, scenery: 'disco', light: 'magenta spotlights' }),
      beam: drawing(240, 640, () => beam(240, 640), { over: 0, detail: 0.3 }),
      pass: icon('admission-tickets', 128),
      ultra: icon('high-voltage', 96),
      late: icon('hourglass-done', 180),
      oops: icon('broken-heart', 180),
    },
    sounds: {
      ...boxSounds,
      // Four on the floor, and the brass comes in.
      opens: effect(1.6, -19, (into) => {
        for (const beat of [0, 0.25, 0.5, 0.75]) thump(into, { at: beat });
        for (const beat of [0.125, 0.375, 0.625]) hat(into, { at: beat });
        [60, 64, 67, 72].forEach((note, i) => brass(into, { note, at: 0.5 + i * 0.08 }));
        crash(into, { at: 0.8 });
      }),
      points: effect(0.9, -22, (into) => [72, 76, 79, 84].forEach((note, i) => bell(into, { note, at: i * 0.07 }))),
    },
  }),
];
