import { skipTutorial } from '../../../framework/tutorial/progress.ts';
import { revealWidget } from '../../../framework/widgets/reveal.ts';
import type { Host } from '../../../runtime/host.ts';
import type { Player } from '../../../stand-in/player.ts';
import { stories } from '../../../stand-in/story.ts';
import { SkuId, skuOf } from '../../../store/rewards/api.ts';
import { DoorsGame } from './api.ts';
import { tutorialType } from './board.ts';
import { train } from './game.ts';
import { OutOfTicketsPopup, RewardsPopup, SeasonOverPopup } from './popups.ts';
import { doorsRules } from './stand-in.ts';
import { buyAndLaunchPremiumWheel } from './wheel.ts';

/**
 * Replaces the opened doors as a whole and sets the extra tickets to 0, so the number of free ones
 * is all the player has.
 */
const inCabin =
  (board: number, opened: Readonly<Record<number, number>>, free = 6) =>
  (player: Player) =>
    void Object.assign(doorsRules.stateOf(player), { board, opened, free, extra: 0 });

async function opens(host: Host): Promise<void> {
  // Must come before the game opens, or the tutorial would cover the cabin. The explained story
  // leaves this out on purpose and waits for the bubble.
  await skipTutorial(host, tutorialType, 'Remote');
  await host.ask(DoorsGame.openArena, { activationSource: 'STORY' });
}
const wins = (kind: 'grand' | 'upgrade' | 'charm') => ({
  // The charm brings no goods of its own, so its list is empty.
  opens: (host: Host) => host.show(RewardsPopup, { kind, skus: kind === 'charm' ? [] : [skuOf(SkuId.COINS, 4_500_000)], assetId: '' }),
  sees: 'collectBtn',
  closes: [],
});

export default stories(
  { given: inCabin(6, { 0: 1, 2: 2, 5: 5, 7: 4 }), opens, isAlone: true, sees: 'benefitTxt', closes: ['closeBtn'] },
  {
    train: {},
    'next cabin': { given: inCabin(6, { 1: 1, 2: 2, 3: 3, 4: 4, 5: 5, 6: 6, 7: 7 }), taps: ['window'] },
    'without tickets': { given: inCabin(3, { 1: 1, 4: 3 }, 0), sees: 'outOfTicketsTxt' },
    explained: {
      opens: (host) => host.ask(DoorsGame.openArena, { activationSource: 'STORY' }),
      sees: 'bubbleTxt',
      closes: ['back', 'closeBtn'],
    },
    terminus: wins('grand'),
    charm: wins('charm'),
    'more tickets': { opens: (host) => host.show(OutOfTicketsPopup, 'doorsgame_7_board_1'), sees: 'purchaseBtn' },
    'premium wheel': {
      // The popup takes its end from the train's finish time, so the train is fetched first.
      opens: (host) => host.ask(train).then(() => buyAndLaunchPremiumWheel(host, { currentBoardId: 3 })),
      sees: 'buyBtn',
    },
    over: { opens: (host) => host.show(SeasonOverPopup), sees: 'okBtn', closes: ['okBtn'] },
    'beside the reels': {
      machine: 585,
      // This one stays beside the machine and opens no window, hence nothing to close.
      opens: (host) => revealWidget(host, 'DOORS_GAME'),
      sees: 'ticketsBadge',
      isInRoom: true,
      closes: [],
    },
  },
);
