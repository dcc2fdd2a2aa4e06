import type { Host } from '../../../runtime/host.ts';
import { Random } from '../../../runtime/random.ts';
import { par, type Step, wait } from '../../../runtime/steps.ts';
import { words } from '../../../runtime/words.ts';
import type { TeamTable } from '../team-game.ts';
import { setPrizePoolValue } from './prize-pool-text.ts';
import { decisions, type GlimBossState, type GlimBossView, lastLevel } from './state.ts';
import type { turnTimer } from './turn-timer.ts';
import { times } from './vaults.ts';

/** The boss, what he asks the team, and what it answers. */
export function offersOf(table: TeamTable, { updateTimer }: ReturnType<typeof turnTimer>) {
  const { actions, host, config } = table;
  const { set, text, sound, stop, touchable } = actions;
  const random = new Random();
  /** What the boss asks the team just now; empty while he is away. */
  let question = '';

  const updateOfferFormula = (view: GlimBossView): Step<Host> => {
    const isOffer = view.isCurrentPlayerActive || config.inRoom;
    return [
      set('accepted_offer_formula_bg', isOffer ? 'offer' : 'accepted_offer'),
      setPrizePoolValue(table, 'formula_pool_txt'),
      text('formula_txt', times(isOffer ? view.offer : (view.currentPlayer?.multiplier ?? 0))),
    ];
  };
  const updateMyOfferAfterBoosters = (id: string, offer: number): Step<Host> => [
    wait(1000),
    par(
      [set(id, 'my_offer_txt_anim'), sound('booster')],
      [wait(200), text(`${id}/my_offer_value_txt`, times(offer))],
      [wait(1000), set('now_thats_better_txt', 'show_now_thats_better_txt')],
    ),
  ];
  const updateMyOfferAnimation = (isActive: boolean, hasBoosters: boolean, offer: number): Step<Host> => {
    const id = isActive ? 'my_offer' : 'offer';
    return [
      set('now_thats_better_txt', 'hide'),
      set(id, 'my_offer_txt_static'),
      set('my_offer_txt_bg', 'static'),
      hasBoosters ? updateMyOfferAfterBoosters(id, offer) : [set(id, 'default'), text(`${id}/my_offer_value_txt`, times(offer))],
    ];
  };
  const offerBackgroundSound = [stop('bg_sound'), sound('offer_screen_music')];
  const regularBackgroundSound = [stop('offer_screen_music'), sound('bg_sound')];

  const showPopupWithAppearAnimation = (getsOffers: boolean): Step<Host> => [
    sound('transition_to_offer_screen'),
    set('boss', 'idle_anim'),
    set('pop_ups', getsOffers ? 'offer_pop_up' : 'accepted_offer_pop_up'),
    sound(`voice_over_offer_${random.next(3)}`),
    sound('boss_breath_loop'),
  ];
  const showImproveOfferPopup = (view: GlimBossView): Step<Host> =>
    view.boosters.length > 0 && [
      view.boosters.map(({ type }) => set(`${type.toLowerCase()}_diamond_panel`, 'show')),
      updateOfferFormula(view),
      text('offer_history_txt', view.offerHistory.map(times).join('  ')),
      wait(2000),
      set('pop_ups', 'improve_offer_pop_up'),
      wait(1200),
      set('pop_ups', view.isCurrentPlayerActive ? 'offer_pop_up' : 'accepted_offer_pop_up'),
    ];
  /** The same until all have answered. */
  const questionIn = (state: GlimBossState, view: GlimBossView): string =>
    view.isStartOfferChoosingRound ? `offer ${state.level}` : state.level === lastLevel && view.isPicksEmpty ? 'trade' : '';
  const updateOffer = (view: GlimBossView): Step<Host> => [
    text('offer_history_txt', view.offerHistory.map(times).join('  ')),
    updateOfferFormula(view),
    text('acceptedLine', words(host, view.currentPlayer ? 'boss_taken' : 'boss_thinking')),
  ];
  const offerButtons = 'item_[24..25]';
  const processChoosingOffer = (state: GlimBossState, view: GlimBossView): Step<Host> => [
    touchable(offerButtons, false),
    offerBackgroundSound,
    updateOffer(view),
    showPopupWithAppearAnimation(view.isCurrentPlayerActive),
    updateMyOfferAnimation(view.isCurrentPlayerActive, view.boosters.length > 0, view.offer),
    updateTimer('auto_picker_pop_up_timer', state, true),
    view.isCurrentPlayerActive && [set('item_24', 'up'), set('item_25', 'up'), touchable(offerButtons)],
  ];
  const closeOffer: Step<Host> = () =>
    question !== '' && [
      () => void (question = ''),
      stop('boss_breath_loop'),
      set('pop_ups', 'default'),
      set('boss', 'default'),
      regularBackgroundSound,
    ];

  /** With the last vault the team keeps its own, or trades it. */
  const showTradePopup = (state: GlimBossState, view: GlimBossView): Step<Host> => [
    offerBackgroundSound,
    set('pop_ups', 'trade_pop_up'),
    updateTimer('auto_picker_pop_up_timer', state, view.isCurrentPlayerTradeRound),
    view.isCurrentPlayerTradeRound && [set('item_26', 'up'), set('item_27', 'up'), touchable('item_[26..27]')],
  ];
  /** The server decides for who has said nothing. */
  const isKept = (decision: number, view: GlimBossView): boolean =>
    decision === decisions.KEEP || (decision !== decisions.TRADE && view.ownMultiplier === view.keepMultiplier);
  const updateTradePopup = (view: GlimBossView): Step<Host> => {
    const own = view.currentPlayer;
    if (question === '' || !view.gameOver || !own?.isOfferNotTaken) return undefined;
    const hasKept = isKept(own.selectedItem, view);
    return [
      touchable('item_[26..27]', false),
      set(hasKept ? 'item_26' : 'item_27', 'down'),
      text('keep_txt', times(view.keepMultiplier)),
      text('trade_txt', times(view.tradeMultiplier)),
      sound('vaults_prizes_revealed'),
      set('trade_result', hasKept ? 'keep' : 'trade'),
      wait(2200),
    ];
  };

  /** Somebody has answered: the others still can, and nobody is asked twice. */
  const followAnswers = (state: GlimBossState, view: GlimBossView): Step<Host> => {
    const own = view.currentPlayer?.selectedItem;
    const isTraded = own === decisions.KEEP || own === decisions.TRADE;
    return [
      updateTimer('auto_picker_pop_up_timer', state, view.isStartOfferChoosingRound || view.isCurrentPlayerTradeRound),
      view.isStartOfferChoosingRound && [updateOffer(view), !view.isCurrentPlayerActive && set('pop_ups', 'accepted_offer_pop_up')],
      isTraded && [touchable('item_[26..27]', false), set(`item_${own}`, 'down')],
    ];
  };

  return {
    isAsked: (asked: string) => asked !== '' && asked === question,
    begin: (asked: string) => (): void => void (question = asked),
    questionIn,
    processChoosingOffer,
    showImproveOfferPopup,
    closeOffer,
    showTradePopup,
    updateTradePopup,
    followAnswers,
  };
}
