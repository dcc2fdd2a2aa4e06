import { at } from '../../../../assets/draw/svg.ts';
import { landscape } from '../../../../assets/faces/landscape.ts';
import { songIn } from '../../../../assets/faces/song.ts';
import { art, drawing } from '../../../../assets/package.ts';
import { bell, brass, chord, clink, crash, hat, run, sparkle, thump } from '../../../../assets/sounds/instruments.ts';
import { effect } from '../../../../assets/sounds/track.ts';
import { range } from '../../../runtime/numbers.ts';
import { briefcase, cracks, die, gold, keyCard, lid, openDoor, pedestal, safeBody, safeDoor, vault } from './vault.art.ts';

const wholeSafe = () => safeBody() + at(24, 24, 1, safeDoor());
const bustedSafe = () => safeBody() + at(43, 94, 1, gold()) + openDoor();

export default [
  art('PlayTogether', {
    pictures: {
      ...landscape('strongroom', { machine: 61, scenery: 'vault', light: 'mint afternoon' }),
      vault: drawing(340, 340, vault, { over: 10 }),
      safe: drawing(200, 200, wholeSafe, { over: 8 }),
      pedestal: drawing(300, 60, pedestal, { over: 10 }),
      ...Object.fromEntries(range(6).map((i) => [`die-${i + 1}`, drawing(96, 96, () => die(i + 1), { over: 6 })])),
    },
    songs: { music: songIn('vault', 57, 100) },
    sounds: {
      vault: effect(
        2.2,
        -16,
        (into) => (thump(into, { level: 0.9 }), crash(into, { at: 0.2, level: 0.3 }), chord(into, [60, 64, 67, 72], brass, { at: 0.5 })),
      ),
    },
  }),
  // What lobby and machines show of it, and the name by which they ask for it.
  art('play_together_feature_widget', {}),
  art('PlayTogether/FeatureWidget', { pictures: { vault: drawing(170, 170, () => at(0, 0, 0.5, vault()), { over: 5 }) } }),
  /** A safe comes by itself, wherever it is shown. */
  art('play_together_arena_safe', {
    pictures: {
      body: drawing(200, 200, safeBody, { over: 8 }),
      door: drawing(152, 144, safeDoor, { over: 4 }),
      'open-door': drawing(200, 200, openDoor, { over: 6 }),
      'cracks-1': drawing(152, 144, () => cracks(1)),
      'cracks-2': drawing(152, 144, () => cracks(3)),
      gold: drawing(114, 66, gold, { over: 4 }),
    },
  }),
  art('play_together_briefcase', {
    pictures: { open: drawing(420, 300, briefcase, { over: 10 }), lid: drawing(420, 300, lid, { over: 10 }) },
    sounds: {
      latch: effect(0.5, -20, (into) => run(into, [62, 74], 0.12, clink, { level: 0.6 })),
      dice: effect(0.9, -19, (into) =>
        run(
          into,
          range(9).map((i) => 60 + ((i * 5) % 12)),
          0.085,
          hat,
          { level: 0.7 },
        ),
      ),
      points: effect(0.8, -18, (into) => (run(into, [72, 76, 79, 84], 0.07, bell, { level: 0.4 }), sparkle(into, 0.2, 0.5, 10, 0.2))),
    },
  }),
  art('play_together_match_complete', {
    pictures: { card: drawing(230, 150, keyCard, { over: 8 }), safe: drawing(200, 200, bustedSafe, { over: 8, maxScale: 2 }) },
  }),
];
