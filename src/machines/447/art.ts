import { box } from '../../../assets/draw/shapes.ts';
import { solid } from '../../../assets/draw/solid.ts';
import { art, drawing, icon } from '../../../assets/package.ts';
import { music } from '../../../assets/sounds/music.ts';
import { worldOf } from '../../bonus/look/world.art.ts';

export default art('BonusBoats', {
  pictures: {
    ...worldOf(447, 'harbour', 'bright noon'),
    sign: drawing(340, 430, () => solid([{ d: box(8, 8, 324, 414, 26), c: ['#fff6dc', '#f0d8a0', '#b88a4c'], soft: 8 }, { d: box(22, 22, 296, 386, 18), c: ['#3cc8e8', '#1478c0', '#0a3c78'], soft: 5 }]), { over: 8, maxScale: 1.4 }), // prettier-ignore
    'boat-0': icon('canoe', 210),
    'boat-1': icon('sailboat', 210),
    'boat-2': icon('motor-boat', 210),
  },
  sounds: { music: music({ beatsAMinute: 118, root: 60, scale: 'major', lead: 'reed', beat: 'soft', seed: 447 }) },
});
