import { art, icon } from '../../../../assets/package.ts';
import { bell, reed, run } from '../../../../assets/sounds/instruments.ts';
import { effect } from '../../../../assets/sounds/track.ts';
import { tune, worldOf } from '../../look/world.art.ts';

export const hotel = art('RoundHotel', {
  pictures: {
    ...worldOf(275, 'city', 'violet dusk'),
    door: icon('door', 230),
    closed: icon('luggage', 150),
    room: icon('bed', 230),
    win: icon('money-bag', 146),
    lose: icon('socks', 146),
    left: icon('bellhop-bell', 128),
    hero: icon('bellhop-bell', 290),
  },
  sounds: {
    unlock: effect(1, -17, (into) => run(into, [88, 88], 0.18, bell)),
    lose: effect(0.8, -19, (into) => run(into, [62, 58], 0.16, reed, { length: 0.2 })),
    music: tune({ seed: 275, scale: 'major', lead: 'bell', beatsAMinute: 104 }),
  },
});
