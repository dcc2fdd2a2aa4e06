import { songIn } from '../../../../assets/faces/song.ts';
import { art, icon } from '../../../../assets/package.ts';
import { onShelves } from '../../look/shelf.art.ts';

export default art('BonusPresents', {
  pictures: {
    ...onShelves,
    present: icon('wrapped-gift', 150),
    bag: icon('money-bag', 150),
    balloon: icon('balloon', 200),
    popper: icon('party-popper', 220),
  },
  songs: { music: songIn('fair', 8, 112) },
});
