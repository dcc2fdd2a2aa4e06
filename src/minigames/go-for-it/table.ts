/** The table: five cards in the hand, one that can be taken, and two decks. */

import { purseParts, showPurse } from '../../framework/motion/coins.ts';
import { busy, tellFailure } from '../../framework/popups/busy.ts';
import { popup } from '../../framework/popups/popup.ts';
import { rows } from '../../framework/views/rows.ts';
import { back, button, counted, holder, label, picture, sceneView, states } from '../../framework/views/view.ts';
import { type Host, IFrames } from '../../runtime/host.ts';
import { play } from '../../runtime/steps.ts';
import { findWords, words } from '../../runtime/words.ts';
import { BundlesServer } from '../../store/bundles/api.ts';
import { showReward, showRewards, type Sku } from '../../store/rewards/api.ts';
import { withFacesOf } from './assets.ts';
import { createCardView, showCard } from './card.ts';
import { Hand, slots } from './hand.ts';
import {
  buildAnimationCardModel,
  countOf,
  type Go4ItAssets,
  type Go4ItModel,
  isHandLast,
  isJokersTurn,
  isSetPaid,
  updateState,
} from './model.ts';
import { DeckIsEmptyPopup, GameOverPopup, PrizeCollectionPopup } from './popups.ts';
import { type Collection, type GameState, GoForItServer } from './server.ts';

const takeMs = 420;

export interface PrizedSet {
  readonly setId: string;
  readonly bundleId: string;
  readonly prize: readonly Sku[];
}
interface Go4ItGame {
  readonly assets: Go4ItAssets;
  readonly sets: readonly PrizedSet[];
  readonly state: GameState;
  readonly collection: Collection;
}

interface Moved {
  readonly state: GameState | undefined;
  readonly isDone: boolean;
}

const SetRow = sceneView('Go4It/MainScreen/sceneGo4ItSet.object', {
  look: states('setRow', 'far', 'made'),
  name: label('setTxt'),
  icon: holder('setPrize'),
  caption: label('setPrizeTxt'),
  more: holder('setMore'),
  count: label('setCountTxt'),
});
const SetPrize = sceneView('Go4It/MainScreen/sceneGo4ItSetPrize.object', { icon: holder('setPrizeIcon') });

/** Sets that only the server knows are told by their prize. */
const setName = (host: Host, id: string | undefined): string | undefined => findWords(host, `go4it_set_${id}`);
/** The set of the list that lies on the table: the one with its prize, or else with its name. */
const setOf = (sets: readonly PrizedSet[], { bundleId, completionId }: Go4ItModel): PrizedSet | undefined =>
  sets.find((set) => set.bundleId === bundleId) ?? sets.find(({ setId }) => setId === completionId);

export const Go4ItTable = popup(
  'Go4It/MainScreen/sceneGo4It.object',
  {
    background: picture('backgroundImage'),
    table: picture('tableImage'),
    hand: holder('hand'),
    liveCardCon: states('liveCardCon', 'Show', 'Hide'),
    liveCard: holder('liveCard'),
    deck: counted(button('deckBtn')),
    deckAmount: label('deckTxt'),
    jokers: states('jokerDeck', 'waits', 'ready', 'empty'),
    jokersAmount: label('jokerDeckTxt'),
    sets: holder('sets'),
    setsMade: label('setsMadeTxt'),
    hint: label('hintTxt'),
    grab: counted(button('grabBtn')),
    grabText: label('grabTxt'),
    music: states('backgroundSound', 'on', 'off'),
    ...purseParts,
    close: counted(button('closeBtn')),
  },
  async (view, { sets, state, ...loaded }: Go4ItGame, host) => {
    let { assets, collection } = loaded;
    let model = updateState(assets, state);
    /** A throw has left a complete set where it was, so this server pays sets in a way of its own. */
    let areSetsKept = false;
    const cardBack = buildAnimationCardModel(assets);
    const hand = new Hand(host, view.hand, view.liveCardCon);
    const setRows = rows(host, view.sets, SetRow, (row, set: PrizedSet & { readonly id: string }, me) => {
      row.look.state = model.isSetCompleted && setOf(sets, model)?.setId === set.setId ? 'made' : 'far';
      row.name.text = setName(me, set.setId) ?? '';
      const count = countOf(collection, set.setId);
      row.count.text = count > 0 ? `×${count}` : '';
      const [main, ...more] = set.prize;
      return main && Promise.all([showReward(me, row, main, { isShort: true }), showRewards(me, row.more, more, { tile: SetPrize })]);
    });

    function setBackground(): void {
      if (assets.cardsDeckColor) view.deckAmount.color = assets.cardsDeckColor;
      if (assets.jokerDeckColor) view.jokersAmount.color = assets.jokerDeckColor;
      void view.background.load(assets.backgroundUrl);
      void view.table.load(assets.tableUrl);
    }
    const hints: readonly (readonly [string, (now: Go4ItModel) => boolean])[] = [
      ['go4it_hintJoker', isJokersTurn],
      ['go4it_hintLast', isHandLast],
      ['go4it_hintMade', ({ isSetCompleted }) => isSetCompleted && !areSetsKept],
      ['go4it_hintDraw', ({ liveCard }) => !liveCard],
      ['go4it_hint', () => true],
    ];

    /** What stands beside the hand. */
    function showAround(): void {
      view.deckAmount.text = String(model.deckSize);
      view.jokersAmount.text = String(model.jokerDeckSize);
      view.jokers.state = model.jokerDeckSize === 0 ? 'empty' : isJokersTurn(model) ? 'ready' : 'waits';
      view.liveCardCon.state = model.liveCard ? 'Show' : 'Hide';
      view.hint.text = words(host, hints.find(([, fits]) => fits(model))![0]);
      view.grabText.text = words(host, model.isSetCompleted ? 'go4it_grab' : 'go4it_layDown');
      setRows.show(sets.map((set) => ({ ...set, id: set.setId })));
      const { completedCount } = collection;
      view.setsMade.text = completedCount > 0 ? words(host, 'go4it_setsMade', completedCount) : '';
    }
    async function showLiveCard(): Promise<void> {
      if (!model.liveCard) return;
      showCard(live, model.liveCard);
      await host.animate(play(live.root, 'turns'));
    }

    /** Nothing is sent twice, so after a failure the server says how far the game is. */
    async function moved(move: Promise<GameState>, me = host): Promise<Moved> {
      try {
        return { state: await move, isDone: true };
      } catch (error) {
        if (host.ended) throw error;
        host.report(error);
        await tellFailure(me, error);
        return { state: await busy(me, (one) => one.ask(GoForItServer.getGameState)), isDone: false };
      }
    }
    /** False: the server can't be reached. */
    async function follow({ state: next, isDone }: Moved, show: (now: Go4ItModel) => Promise<unknown>): Promise<boolean> {
      if (!next) return false;
      assets = await withFacesOf(host, assets, next);
      model = updateState(assets, next, model);
      if (isDone) await show(model);
      else hand.show(model.setCards);
      showAround();
      await showLiveCard();
      return true;
    }

    async function prizeOf(set: Go4ItModel): Promise<readonly Sku[]> {
      const known = setOf(sets, set)?.prize ?? [];
      if (known.length > 0 || !set.bundleId) return known;
      const answer = await busy(host, (me) => me.ask(BundlesServer.getBundlesList, { ids: [set.bundleId!] }));
      return answer?.bundles[0]?.filteredSkuUnits ?? [];
    }
    const titleOf = (set: Go4ItModel) => setName(host, setOf(sets, set)?.setId ?? set.completionId) ?? words(host, 'go4it_title');
    const countSets = async () => void (collection = (await host.attempt(host.ask(GoForItServer.getCardCollection))) ?? collection);

    /** The cards of a set that was paid go, and others are dealt. */
    async function showHand(before: Go4ItModel, now: Go4ItModel): Promise<void> {
      if (before.setCards.every((card, i) => card?.cardId === now.setCards[i]?.cardId)) return hand.show(now.setCards);
      await hand.hideHand(cardBack);
      if (!now.isGameOver) await hand.showNewHand(cardBack, now.setCards);
    }
    /** A server that pays complete sets by itself does it with any move. */
    async function celebratePaid(before: Go4ItModel, exchanged?: number): Promise<void> {
      if (!isSetPaid(before, model, exchanged)) return;
      const prize = await prizeOf(before);
      await host.show(PrizeCollectionPopup, { title: titleOf(before), prize, isPaid: true, collect: async () => prize });
      await countSets();
      showAround();
    }

    async function throwCard(): Promise<boolean> {
      const before = model;
      const goesOn = await follow(await moved(host.ask(GoForItServer.throwCard)), (now) => showHand(before, now));
      if (goesOn) await celebratePaid(before);
      return goesOn;
    }
    async function replaceCard(position: number): Promise<boolean> {
      const before = model;
      const goesOn = await follow(
        await moved(host.ask(GoForItServer.replaceCard, { position })),
        async ({ setCards, liveCardPrevious }) => {
          const card = liveCardPrevious ?? setCards[position];
          if (card) await hand.replaceCard(card, position, takeMs);
          hand.show(setCards);
        },
      );
      if (goesOn) await celebratePaid(before, position);
      return goesOn;
    }
    /** Takes what the set brings, if the server pays it for a throw. Without a set the hand just goes. */
    async function layDown(): Promise<boolean> {
      const before = model;
      if (!before.isSetCompleted) return throwCard();
      let laid: Moved = { state: undefined, isDone: false };
      const prize = await prizeOf(before);
      const collect = async (me: Host) => {
        laid = await moved(host.ask(GoForItServer.throwCard), me);
        const isPaid = laid.state !== undefined && isSetPaid(before, updateState(assets, laid.state));
        areSetsKept = laid.isDone && !isPaid;
        return isPaid ? prize : undefined;
      };
      if ((await host.show(PrizeCollectionPopup, { title: titleOf(before), prize, collect })) !== 'COLLECTED') return true;
      await countSets();
      return follow(laid, (now) => showHand(before, now));
    }

    view.deck.enabled = view.grab.visible = hand.isTouchable = false;
    setBackground();
    showPurse(host, view);
    const live = await createCardView(host, view.liveCard);
    await host.next(host.get(IFrames));
    await hand.initializeHand(slots);
    await hand.setupMovementView();
    view.music.state = 'on';
    showAround();
    if (!model.isGameOver) await hand.showNewHand(cardBack, model.setCards);
    await showLiveCard();

    let hasHeardOfJokers = false;
    for (;;) {
      if (model.isGameOver) {
        await host.show(GameOverPopup);
        return 'OVER';
      }
      if (isJokersTurn(model) && !hasHeardOfJokers) {
        hasHeardOfJokers = true;
        const { jokerDeckSize: jokers, isSetCompleted } = model;
        const answer = await host.attempt(host.show(DeckIsEmptyPopup, { jokers, isSetCompleted }));
        if (answer === 'GRAB') {
          if (!(await layDown())) return 'LATER';
          continue;
        }
      }
      hand.isTouchable = model.liveCard !== undefined || isJokersTurn(model);
      view.deck.enabled = model.liveCard !== undefined || !model.isDeckEmpty;
      view.grab.visible = (model.isSetCompleted && !areSetsKept) || isHandLast(model);
      const choices = { take: hand.cardClicked, deck: view.deck.tapped, grab: view.grab.tapped, close: view.close.tapped, back };
      const [what, slot] = await host.choice(choices);
      hand.isTouchable = view.deck.enabled = view.grab.visible = false;
      if (what === 'close' || what === 'back') return 'LATER';
      const goesOn = await (what === 'take' ? replaceCard(slot) : what === 'deck' && areSetsKept ? throwCard() : layDown());
      if (!goesOn) return 'LATER';
    }
  },
  { back: false, showing: 'empty', assets: 'Go4It' },
);
