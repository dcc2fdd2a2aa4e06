import { oval, poly } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { each, line, path, type Stop, type Svg } from '../../../assets/draw/svg.ts';
import type { Face } from '../../../assets/faces/face.ts';
import { drawing, icon } from '../../../assets/package.ts';
import { clink, crash, sparkle, thump } from '../../../assets/sounds/instruments.ts';
import { effect, play } from '../../../assets/sounds/track.ts';

type Tones = readonly [Stop, Stop, Stop];
const gold: Tones = ['#fff8b0', '#ffc02c', '#a85404'];
const ice: Tones = ['#f4feff', '#a0e0fc', '#3c8cd0'];

/** Its value is written on it by the game. */
const frozenCoin = (): Svg =>
  solid([{ d: oval(128, 128, 96), c: gold, round: true, soft: 10 }]) +
  path(
    poly([
      [30, 62],
      [92, 14],
      [190, 22],
      [240, 92],
      [226, 196],
      [150, 244],
      [52, 226],
      [12, 146],
    ]),
    { fill: '#9ae0ff', opacity: 0.55, stroke: '#0c3c7c', 'stroke-width': 10, 'stroke-linejoin': 'round' },
  ) +
  each(3, (i) => line(`M${56 + 54 * i} ${44 + 6 * i}L${36 + 54 * i} ${104 + 10 * i}`, '#ffffff', 9, { opacity: 0.85 })) +
  line('M190 190L222 168M176 214L212 188', '#ffffff', 8, { opacity: 0.8 });

const snowball = (): Svg =>
  solid([{ d: oval(128, 128, 104), c: ['#ffffff', '#d8f0ff', '#7ab0e0'], round: true, soft: 12 }]) +
  each(5, (i) => path(oval(84 + 26 * i, 92 + ((i * 47) % 80), 9, 6), { fill: '#a8d0f0', opacity: 0.8 }));
/** A yeti's club of ice. */
const club = (): Svg =>
  solid([
    { d: 'M34 226L58 246L150 146L124 122z', c: ['#c89060', '#7c4820', '#381c08'], soft: 5 },
    { d: 'M106 66L156 12L236 52L244 128L184 176L122 148z', c: ice, soft: 10, seam: 6 },
  ]);

export default [
  {
    machine: 600,
    name: 'Snowball Scuffle',
    level: 21,
    scenery: 'ice',
    light: 'bright blue noon',
    frame: 'icing',
    symbols: ['snowman', 'own:igloo', 'own:mittens', 'scarf', 'sled'],
    tune: { beatsAMinute: 134, root: 60, scale: 'lydian', lead: 'bell', beat: 'hand', seed: 600 },
    moreSymbols: { 'frozen-coin': frozenCoin },
    pictures: {
      snowman: icon('snowman', 190),
      snowball: drawing(256, 256, snowball, { detail: 0.5 }),
      club: drawing(256, 256, club, { over: 8, detail: 0.6 }),
    },
    sounds: {
      throw: effect(0.5, -21, (into) => {
        play(into, { wave: 'noise', length: 0.24, band: 700, cutTo: 2600, level: 0.9 });
        thump(into, { at: 0.26, note: 74, to: 55, level: 0.6 });
      }),
      crack: effect(1, -18, (into) => {
        thump(into, { note: 60, to: 34, level: 1 });
        crash(into, { at: 0.02, length: 0.5, level: 0.7 });
        sparkle(into, 0.1, 0.7, 9, 0.4);
      }),
      clink: effect(0.3, -25, (into) => clink(into, { note: 96 })),
    },
  },
] satisfies Face[];
