import { stories } from '../../stand-in/story.ts';
import { getPaymentPageByType } from '../../store/pages/api.ts';
import { LuckySpinPopup } from './screen.ts';
import { holdSpins, offerSpins } from './stand-in.ts';

export default stories(
  { isAlone: true },
  {
    'a gift': { happens: (player) => holdSpins(player, 'MGAP', 2), sees: 'spinBtn', mustBePlayed: true },
    fire: { happens: (player) => holdSpins(player, 'FIRE_MGAP'), sees: 'spinBtn', mustBePlayed: true },
    gems: { happens: (player) => holdSpins(player, 'GEMS_MGAP', 1, 200), sees: 'spinBtn', mustBePlayed: true },
    'for sale': {
      given: offerSpins,
      opens: async (host) => {
        const page = await getPaymentPageByType(host, 'LUCKY_SPIN');
        if (page) await host.show(LuckySpinPopup, { sceneTag: 'LuckySpin', gameType: 'MGAP', page });
      },
      taps: ['closeBtn'],
      sees: 'nextTimeBtn',
      closes: ['nextTimeBtn'],
    },
    won: { happens: (player) => holdSpins(player), taps: ['spinBtn'], sees: 'collectBtn', closes: ['collectBtn'] },
  },
);
