import { art, drawing, icon } from '../../../../assets/package.ts';
import { passport, postage, stamp } from './passport.art.ts';

export default art('BadgeBook/Profile', {
  pictures: {
    passport: drawing(940, 590, () => passport(940, 590), { over: 24 }),
    'passport-tall': drawing(620, 1030, () => passport(620, 1030), { over: 24 }),
    postage: drawing(230, 230, () => postage(230), { over: 8 }),
    pencil: icon('pencil', 42),
    stamp: drawing(120, 120, () => stamp(120)),
  },
});
