import { background, type SceneryName } from '../../../../assets/draw/background.ts';
import { noto } from '../../../../assets/draw/noto.ts';
import type { Svg } from '../../../../assets/draw/svg.ts';
import type { LightName } from '../../../../assets/faces/lights.ts';
import { themeOf } from '../../../../assets/faces/theme.ts';
import { type Drawing, art, drawing, icon, symbolDrawing } from '../../../../assets/package.ts';
import { bell, pluck, reed } from '../../../../assets/sounds/instruments.ts';
import { effect } from '../../../../assets/sounds/track.ts';
import { diningCar, mail, trainOnBridge } from './train.art.ts';

/** Where the story plays. People stand before it, so it needs no fine detail. Upright screens see its middle only. */
const place = (draw: () => Svg): Drawing => drawing(1280, 720, draw, { over: 0, maxScale: 1 });
const scenery = (name: SceneryName, light: LightName) =>
  background(themeOf({ machine: 604, scenery: name, light, frame: 'brass' }), 1280, 720);
const person = (name: string, turned = 0) => symbolDrawing(400, () => noto(name, turned));

/** Nobody understands the words, but everybody the tone. */
const mumbles = (notes: readonly number[]) =>
  effect(0.9, -25, (into) => notes.forEach((note, i) => reed(into, { note, at: i * 0.13, length: 0.12, level: 0.6 })));

export default [
  art('GlimStories', {
    pictures: {
      platform: place(() => scenery('alps', 'silver moonlight') + trainOnBridge()),
      dining: place(diningCar),
      mailcar: place(() => scenery('attic', 'amber lamplight') + mail()),
      finch: person('detective-medium-light-skin-tone'),
      countess: person('woman-vampire-light-skin-tone'),
      pip: person('black-cat'),
      bolt: person('robot'),
      cook: person('man-cook-medium-skin-tone'),
      soup: icon('pot-of-food', 150),
      mail: icon('closed-mailbox-with-raised-flag', 150),
      hat: icon('top-hat', 150),
      bag: icon('luggage', 150),
      list: icon('clipboard', 150),
      trust: icon('handshake', 150),
    },
    songs: { music: { beatsAMinute: 84, root: 57, scale: 'minor', lead: 'pluck', beat: 'soft', seed: 604, busy: 0.3 } },
    sounds: {
      finch: mumbles([62, 64, 60, 62, 57]),
      countess: mumbles([69, 72, 71, 74, 67]),
      pip: effect(0.7, -24, (into) => reed(into, { note: 76, to: 69, length: 0.5, level: 0.7 })),
      bolt: effect(0.7, -26, (into) => [84, 84, 79].forEach((note, i) => pluck(into, { note, at: i * 0.15, wave: 'square' }))),
      cook: mumbles([65, 69, 67, 65, 64]),
      page: effect(0.6, -26, (into) => bell(into, { note: 79 })),
    },
  }),
  art('GlimStories/FeatureWidget', { pictures: { book: icon('open-book', 128), flame: icon('fire', 96) } }),
];
