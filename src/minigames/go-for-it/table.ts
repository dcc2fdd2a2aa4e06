/** The table: five cards in the hand, one that can be taken, and two decks. */

import { colorOf } from '../../engine/nodes/values.ts';
import { showPurse } from '../../framework/motion/coins.ts';
import { busy, tellFailure } from '../../framework/popups/busy.ts';
import { popup } from '../../framework/popups/popup.ts';
import { rows } from '../../framework/views/rows.ts';
import { back, button, counted, holder, label, picture, sceneView, states } from '../../framework/views/view.ts';
import { type Host, IFrames } from '../../runtime/host.ts';
import { play } from '../../runtime/steps.ts';
import { ITextResolver, words } from '../../runtime/words.ts';
import { BundlesServer } from '../../store/bundles/api.ts';
import { showReward, type Sku } from '../../store/rewards/api.ts';
import { createCardView, showCard } from './card.ts';
import { Hand, slots } from './hand.ts';
import { buildAnimationCardModel, countOf, type Go4ItAssets, type Go4ItModel, isHandLast, isJokersTurn, updateState } from './model.ts';
import { DeckIsEmptyPopup, GameOverPopup, PrizeCollectionPopup } from './popups.ts';
import { type Collection, type GameState, GoForItServer } from './server.ts';

const takeMs = 420;

export interface PrizedSet {
  readonly setId: string;
  readonly bundleId: string;
  readonly prize: readonly Sku[];
}
export interface Go4ItGame {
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
  count: label('setCountTxt'),
});

const setName = (host: Host, id: string | undefined): string =>
  host.get(ITextResolver).find?.(`go4it_set_${id}`) ?? words(host, 'go4it_title');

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
    hint: label('hintTxt'),
    grab: counted(button('grabBtn')),
    grabText: label('grabTxt'),
    music: states('backgroundSound', 'on', 'off'),
    purse: label('purseTxt'),
    purseCoin: holder('purseCoin'),
    close: counted(button('closeBtn')),
  },
  async (view, { assets, sets, state, collection: first }: Go4ItGame, host) => {
    let collection = first;
    let model = updateState(assets, state);
    const cardBack = buildAnimationCardModel(assets);
    const hand = new Hand(host, view.hand, view.liveCardCon);
    const setRows = rows(host, view.sets, SetRow, (row, set: PrizedSet & { readonly id: string }, me) => {
      row.look.state = model.isSetCompleted && model.completionId === set.setId ? 'made' : 'far';
      row.name.text = setName(me, set.setId);
      const count = countOf(collection, set.setId);
      row.count.text = count > 0 ? `x${count}` : '';
      return set.prize[0] && showReward(me, row, set.prize[0], { isShort: true });
    });

    function setBackground(): void {
      if (assets.cardsDeckColor) view.deckAmount.color = colorOf(assets.cardsDeckColor);
      if (assets.jokerDeckColor) view.jokersAmount.color = colorOf(assets.jokerDeckColor);
      void view.background.load(assets.backgroundUrl);
      void view.table.load(assets.tableUrl);
    }
    const hints: readonly (readonly [string, (now: Go4ItModel) => boolean])[] = [
      ['go4it_hintJoker', isJokersTurn],
      ['go4it_hintLast', isHandLast],
      ['go4it_hintMade', ({ isSetCompleted }) => isSetCompleted],
      ['go4it_hintDraw', ({ hasLiveCard }) => !hasLiveCard],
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
      model = updateState(assets, next, model);
      if (isDone) await show(model);
      else hand.show(model.setCards);
      showAround();
      await showLiveCard();
      return true;
    }

    const throwCard = async () => follow(await moved(host.ask(GoForItServer.throwCard)), async (now) => hand.show(now.setCards));
    const replaceCard = async (position: number) =>
      follow(await moved(host.ask(GoForItServer.replaceCard, { position })), async ({ setCards, liveCardPrevious }) => {
        const card = liveCardPrevious ?? setCards[position];
        if (card) await hand.replaceCard(card, position, takeMs);
        hand.show(setCards);
      });
    async function prizeOf(id = ''): Promise<readonly Sku[]> {
      const known = sets.find(({ bundleId }) => bundleId === id);
      if (known) return known.prize;
      const answer = await busy(host, (me) => me.ask(BundlesServer.getBundlesList, { ids: [id] }));
      return answer?.bundles[0]?.filteredSkuUnits ?? [];
    }
    /** Takes what the set brings; without a set the hand just goes. */
    async function layDown(): Promise<boolean> {
      const { isSetCompleted, bundleId, completionId } = model;
      let laid: Moved = { state: undefined, isDone: false };
      const lay = async (me: Host) => (laid = await moved(host.ask(GoForItServer.throwCard), me)).isDone;
      if (isSetCompleted) {
        const prize = await prizeOf(bundleId);
        const collect = async (me: Host) => ((await lay(me)) ? prize : undefined);
        if ((await host.show(PrizeCollectionPopup, { title: setName(host, completionId), prize, collect })) !== 'COLLECTED') return true;
        collection = (await host.attempt(host.ask(GoForItServer.getCardCollection))) ?? collection;
      } else await lay(host);
      return follow(laid, async (now) => {
        await hand.hideHand(cardBack);
        if (!now.isGameOver) await hand.showNewHand(cardBack, now.setCards);
      });
    }

    view.deck.enabled = view.grab.visible = hand.isTouchable = false;
    setBackground();
    showPurse(host, view.purse, view.purseCoin);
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
      view.deck.enabled = !model.isSetCompleted && (model.liveCard !== undefined || !model.isDeckEmpty);
      view.grab.visible = model.isSetCompleted || isHandLast(model);
      const choices = { take: hand.cardClicked, deck: view.deck.tapped, grab: view.grab.tapped, close: view.close.tapped, back };
      const [what, slot] = await host.choice(choices);
      hand.isTouchable = view.deck.enabled = view.grab.visible = false;
      if (what === 'close' || what === 'back') return 'LATER';
      const goesOn = await (what === 'take' ? replaceCard(slot) : what === 'deck' ? throwCard() : layDown());
      if (!goesOn) return 'LATER';
    }
  },
  { back: false, showing: 'empty', assets: 'Go4It' },
);
