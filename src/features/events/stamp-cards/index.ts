import type { SceneNode } from '../../../engine/nodes/node.ts';
import { feature, hasFlag } from '../../../framework/feature.ts';
import { busy } from '../../../framework/popups/busy.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import { fill } from '../../../framework/screen/outlets.ts';
import { skipTutorial } from '../../../framework/tutorial/progress.ts';
import { closes, counted } from '../../../framework/views/view.ts';
import { PiggyStampCardsOutlet } from '../../../offers/piggy-bank/api.ts';
import { answer } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { untold, updating } from '../../../runtime/live.ts';
import { mapped, Observable, reaches } from '../../../runtime/observable.ts';
import type { PaymentPageType } from '../../../runtime/server/kinds.ts';
import { ExtraBenefits } from '../../../store/benefits/api.ts';
import type { Benefit } from '../../../store/pages/api.ts';
import { rewardKind, stampSkus } from '../../../store/rewards/api.ts';
import { StoreStampCardsOutlet } from '../../../store/shop/api.ts';
import { StampCards } from './api.ts';
import { showProgression, stampBadge } from './indications.ts';
import { playStampMiniGame } from './mini-game.ts';
import { boardOf, boardOfMost } from './model.ts';
import { StampCardsServer } from './server.ts';
import { freeStampsTutorial, stampCardsState, stampIndications, waitingGame, wantsFreeStamps } from './state.ts';

/** The board that a purchase stamps, if it runs now. */
async function activeBoard(host: Host, benefits: readonly Benefit[]) {
  const stamps = host.get(stampIndications);
  const board = stamps.isIndicationEnabled() ? boardOf(benefits) : undefined;
  if (!board) return undefined;
  await host.wait(stamps.updateBoardExpirations());
  return stamps.isBoardActive(board) ? board : undefined;
}

interface Wanted {
  readonly holder: SceneNode;
  readonly paymentPageType: PaymentPageType;
  readonly benefits: readonly Benefit[];
}
/** What a purchase brings to a card, for as long as the asker's screen stands. Beside a list of benefits there is room for a badge. */
async function showStamps(host: Host, { holder, paymentPageType, benefits }: Wanted, isBadge = false): Promise<void> {
  const board = await activeBoard(host, benefits);
  if (!board || holder.isDisposed) return;
  await (isBadge ? stampBadge(host, holder, new Observable(board)) : showProgression(host, holder, paymentPageType, board));
  await host.wait(new Promise<void>((gone) => holder.life.own(gone)));
}

/** A full card calls for the player once; later it waits behind the badge in the store. */
function playFullCards(host: Host): void {
  const offered = new Set<string>();
  host.get(stampCardsState).watch(host, (state) => {
    const game = waitingGame(host, state);
    if (!game || offered.has(game.minigameId)) return;
    offered.add(game.minigameId);
    host.start((me) =>
      interrupt(me, { rank: 'reward', in: ['LOBBY', 'GAME'] }, async (one) => {
        const { miniGames } = one.get(stampCardsState).value;
        const now = waitingGame(one, { miniGames: miniGames.filter(({ minigameId }) => minigameId === game.minigameId) });
        if (now) await playStampMiniGame(one, now); // or it has been played from the badge meanwhile
      }),
    );
  });
}

export const FreeStampsPopup = popup('StampCards/FreeStamps/sceneFreeStamps@.object', {
  take: counted(closes('takeBtn', 'TAKE')),
  close: counted(closes('closeBtn', 'CLOSE')),
});
const freeStamps = updating(stampCardsState, StampCardsServer.collectFreeStamps, (state) => state ?? untold);

/** The first stamps are a gift, so that nobody wonders what the card is for. */
async function introduce(host: Host): Promise<void> {
  const { cards } = await reaches(host, host.get(stampCardsState), (state) => state.cards.length > 0);
  const card = cards.find(({ boardType }) => boardType === 'COINS');
  if (!card || !(await wantsFreeStamps(host, card))) return;
  await interrupt(host, { rank: 'news', isIntroduction: true }, async (me) => {
    const answer = await me.show(FreeStampsPopup);
    const isDone = answer === 'CLOSE' || (answer === 'TAKE' && (await busy(me, async (one) => (await one.ask(freeStamps), true))));
    if (isDone) await skipTutorial(me, freeStampsTutorial, 'Remote'); // or they are offered again
  });
}

export default feature({
  always: [
    answer(StampCards, { showProgression: (host, wanted) => showStamps(host, wanted) }),
    (host) => host.on(ExtraBenefits.stampsWanted, (wanted) => host.run((me) => showStamps(me, wanted, true))),
    fill(StoreStampCardsOutlet, (host, into, packs) => stampBadge(host, into, mapped(packs, boardOfMost))),
    fill(PiggyStampCardsOutlet, (host, into, packs) => stampBadge(host, into, mapped(packs, boardOfMost))),
    playFullCards,
    ...stampSkus.map((skuId) => rewardKind(skuId, { process: (session) => session.get(stampCardsState).refresh() })),
    (host) => hasFlag(host, 'stampCardMiniGame') && host.ask(stampCardsState),
  ],
  lobby: [introduce],
});
