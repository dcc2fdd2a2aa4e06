import { songIn } from '../../../../assets/faces/song.ts';
import { art, icon } from '../../../../assets/package.ts';

export default art('BonusPresents', {
  pictures: {
    present: icon('wrapped-gift', 150),
    bag: icon('money-bag', 150),
    balloon: icon('balloon', 200),
    popper: icon('party-popper', 220),
  },
  songs: { music: songIn('fair', 8, 112) },
});
