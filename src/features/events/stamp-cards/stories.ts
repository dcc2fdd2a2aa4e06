import { skipTutorial } from '../../../framework/tutorial/progress.ts';
import { PersonalOffers } from '../../../offers/personal-offers/api.ts';
import type { Host } from '../../../runtime/host.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import { item } from '../../../stand-in/inventory.ts';
import type { Player } from '../../../stand-in/player.ts';
import { comesWith } from '../../../stand-in/sales.ts';
import { stories } from '../../../stand-in/story.ts';
import { GlimStore } from '../../../store/api.ts';
import type { StampBoardType } from './api.ts';
import { FreeStampsPopup } from './index.ts';
import { openCard } from './indications.ts';
import { stampCard } from './stand-in.ts';
import { freeStampsTutorial, stampCardsState } from './state.ts';

const stamped = (board: StampBoardType, regular: number, golden: number) => (player: Player) => {
  switchFor(player, { stampCardMiniGame: true });
  for (let i = 0; i < regular; i++) stampCard(player, board, 'REGULAR');
  for (let i = 0; i < golden; i++) stampCard(player, board, i % 2 ? 'RED_DIAMOND' : 'GOLDEN');
};
const open = (board: StampBoardType) => async (host: Host) => {
  await skipTutorial(host, freeStampsTutorial, 'Remote');
  const { cards } = await host.ask(stampCardsState);
  await openCard(
    host,
    cards.find(({ boardType }) => boardType === board)!,
  );
};

/** Players for whom an offer stamps the card, as on servers that want it so. */
const stampedOffers = new WeakSet<Player>();
comesWith((player, { pageType }) =>
  pageType === 'DOUBLE_OFFER' && stampedOffers.has(player) ? [item(SkuId.STAMP_IT, { subSkuId: 'COINS_GOLDEN_SINGLE', amount: 1 })] : [],
);

export default stories(
  { isAlone: true },
  {
    coins: {
      given: stamped('COINS', 3, 3),
      opens: open('COINS'),
      taps: ['stampBtn', 'stampBtn'],
      sees: 'collectBtn',
      mustBePlayed: true,
    },
    gems: { given: stamped('GEMS', 4, 2), opens: open('GEMS'), sees: 'specialPrizeTxt' },
    half: { given: stamped('COINS', 2, 1), opens: open('COINS'), sees: 'specialPrizeTxt' },
    free: { opens: (host) => host.show(FreeStampsPopup), sees: 'takeBtn' },
    panel: {
      given: (player) => {
        stamped('COINS', 2, 1)(player);
        stampedOffers.add(player);
      },
      opens: (host) => host.ask(PersonalOffers.openByTemplateId, { offerTemplateId: 'double' }),
      sees: 'progressTxt',
    },
    store: { given: stamped('COINS', 2, 1), opens: (host) => host.ask(GlimStore.open), sees: 'amountsTxt' },
    'store gems': { given: stamped('GEMS', 1, 0), opens: (host) => host.ask(GlimStore.open, { tab: 'GEMS' }), sees: 'amountsTxt' },
  },
);
