import { stories } from '../../stand-in/story.ts';
import { PromoPopup } from './index.ts';
import { promo } from './stand-in.ts';

export default stories(
  { sees: 'goBtn' },
  {
    lotto: { opens: (host) => host.show(PromoPopup, promo('lotto', 1, 'PLAY_LOTTO_BONUS')) },
    craze: { opens: (host) => host.show(PromoPopup, promo('craze', 1, 'OPEN_PRIZE_CRAZE_ARENA')) },
  },
);
