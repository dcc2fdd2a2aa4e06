import { songIn } from '../../../../assets/faces/song.ts';
import { art, icon } from '../../../../assets/package.ts';
import { bell, brass, chord, clink, mallet, run, sparkle } from '../../../../assets/sounds/instruments.ts';
import { effect } from '../../../../assets/sounds/track.ts';
import { worldOf } from '../../look/world.art.ts';

export default art('TeamGrid', {
  pictures: {
    ...worldOf(41, 'stadium', 'violet dusk', { horizon: 'raised' }),
    COIN: icon('coin', 56),
    SWORD: icon('crossed-swords', 60),
    STAR: icon('glowing-star', 60),
    RED: icon('lion', 190),
    BLUE: icon('shark', 190),
    cup: icon('trophy', 230),
  },
  songs: { music: songIn('stadium', 91, 118) },
  sounds: {
    spin: effect(1.6, -22, (into) => run(into, [72, 74, 76, 77, 79, 81, 83, 84, 86, 88, 89, 91], 0.13, mallet, { level: 0.35 })),
    stop: effect(0.5, -19, (into) => run(into, [84, 79], 0.07, clink, { level: 0.6 })),
    attack: effect(0.6, -18, (into) => run(into, [67, 72, 79], 0.06, brass, { level: 0.5 })),
    upgrade: effect(0.9, -19, (into) => (chord(into, [76, 80, 83], bell, { level: 0.4 }), sparkle(into, 0.1, 0.6, 12, 0.2))),
  },
});
