import { middleIn } from '../../../framework/motion/motion.ts';
import { PictureHolder } from '../../../framework/views/pictures.ts';
import { clock, countdown } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import type { Life } from '../../../runtime/life.ts';
import { range } from '../../../runtime/numbers.ts';
import { Random } from '../../../runtime/random.ts';
import { par, type Step, wait } from '../../../runtime/steps.ts';
import { commas, short, words } from '../../../runtime/words.ts';
import { Chips } from '../../chips/api.ts';
import { SocialBonus, type SocialBonusStepDto, type SocialLiftSittingUserDto } from '../api.ts';
import type { TeamGame, TeamShow, TeamTable } from '../team-game.ts';
import { prizePoolKey } from './prize-pool.ts';
import {
  decisions,
  firstDecision,
  GlimBossGameStateDto,
  type GlimBossPlayer,
  glimBossPlayer,
  type GlimBossState,
  type GlimBossView,
  lastLevel,
  type PlayerRecord,
  viewOf,
} from './state.ts';

const vaults = range(firstDecision);
const times = (multiplier: number) => `×${commas(Math.round(multiplier * 10) / 10)}`;
/** Milliseconds before the end of a turn, from which on its timer trembles. */
const hurryMs = 2500;
/** Multipliers below the first are a joy to find, and those above the second a pity. */
const [luckyBelow, pityAbove] = [5, 18];

/** Asks for the prize pool of the machine, and shows it when the answer comes. The game goes on meanwhile. */
export const askForPrizePool =
  ({ host, actions, machineId }: TeamTable, show: (amount: number | undefined) => Step<Host>): Step<Host> =>
  () => {
    const shown = actions.waitedEvent(Chips.getStateAmount, { machineId, stateKey: prizePoolKey }, (answer) => show(answer?.amount));
    host.start((me) => me.animate(shown));
  };
/** Written into a text: `setPrizePoolValue(table, 'prize_pool_txt')`. */
const setPrizePoolValue = (table: TeamTable, textId: string): Step<Host> =>
  askForPrizePool(table, (amount) => table.actions.text(textId, amount === undefined ? '' : short(amount)));

type ShownPlayer = Pick<
  GlimBossPlayer,
  'userId' | 'userName' | 'slotId' | 'isActive' | 'isCurrentPicker' | 'isNextPicker' | 'multiplier' | 'imageUrl'
>;
export type PlayerModel = (player: PlayerRecord, sitting?: SocialLiftSittingUserDto) => ShownPlayer;

/** Both generations play alike, and know their players in their own way. */
export const bossGame = (playerOf: PlayerModel, table: TeamTable): TeamShow => {
  const { actions, host, resources, ownId, users, config } = table;
  const { set, play, text, sound, stop, place, move, touchable, show } = actions;
  const random = new Random();
  /** What the boss asks the team just now; empty while he is away. */
  let question = '';
  let timer: Life | undefined;

  const readStep = ({ data }: SocialBonusStepDto): [GlimBossState, GlimBossView] => {
    const state = GlimBossGameStateDto(data, 'GlimBoss');
    return [state, viewOf(state, ownId, users, playerOf)];
  };

  // --- timers ---

  /** Counts down what is left of a turn. */
  const runTimer =
    (id: string, { timerStartedTs, wait: ms, autoClick }: GlimBossState) =>
    (): void => {
      timer?.end();
      const me = host.child();
      timer = me;
      // Not every server says when the turn has begun.
      const since = autoClick || !timerStartedTs ? clock.now() : Math.max(timerStartedTs, clock.now() - ms);
      set(id, 'calm')();
      countdown(me, {
        to: () => since + ms,
        tick(left) {
          if (left <= hurryMs) set(id, 'hurry')();
          text(`${id}_txt`, Math.ceil(left / 1000))();
        },
      });
    };
  const updateTimer = (id: string, state: GlimBossState, isAwaited: boolean): Step<Host> =>
    isAwaited ? [show(id), runTimer(id, state)] : [() => timer?.end(), show(id, false)];

  // --- the team ---

  const showPlayers =
    ({ players }: GlimBossState) =>
    (): void =>
      range(8).forEach((seat) => {
        const player = players.map((one) => playerOf(one, users.get(one.userId))).find(({ slotId }) => slotId === seat);
        const node = resources.getResource(`player_${seat}`);
        node.hidden = !player;
        if (!player) return;
        node.state = !player.isActive ? 'out' : player.isCurrentPicker || player.isNextPicker ? 'picks' : 'waits';
        text(`player_${seat}/name_txt`, player.userId === ownId ? words(host, 'boss_you') : player.userName)();
        text(`player_${seat}/win_txt`, player.multiplier > 0 ? times(player.multiplier) : '')();
        if (player.imageUrl) new PictureHolder(host, node.find('photo')!).picture = player.imageUrl;
      });

  const loadPicture = (id: string, url: string) => (): void => {
    new PictureHolder(host, resources.getResource(id)).picture = url || 'ui/avatar'; // or the one before would stay
  };

  // --- vaults ---

  /** Diamonds raise what is on the board. */
  const boardOf = ({ multiplierInfos, modifiedMultiplierInfos: modified }: GlimBossState) =>
    multiplierInfos.map((info) => modified.find(({ id }) => id === info.id) ?? info);
  const valueOf = (state: GlimBossState, multiplierId: number) => boardOf(state).find(({ id }) => id === multiplierId)?.value ?? 0;
  const showBoard = (state: GlimBossState): Step<Host> =>
    boardOf(state).map(({ id, value }) => text(`multiplier_${id}/value_txt`, commas(Math.round(value * 10) / 10)));

  const updateVaultValue = (id: number, value: number) => text(`item_${id}/value_txt`, times(value));
  const voiceOverAnimation = (vault: number, multiplier: number): Step<Host> => {
    const overVault = place('voice_over_tooltips', `item_pin_${vault}`);
    if (multiplier < luckyBelow)
      return [overVault, set('voice_over_tooltips', `tooltip_woo_item_${vault}`), stop('cheers_sound'), sound('cheers_sound')];
    if (multiplier > pityAbove)
      return [overVault, set('voice_over_tooltips', `tooltip_oh_no_item_${vault}`), stop('booing_sound'), sound('booing_sound')];
    return undefined;
  };
  const turnToward = (id: string, onto: string) => (): void => {
    const [flying, target] = [resources.getResource(id), resources.getResource(onto)];
    const { x, y } = middleIn(flying.parent!, target);
    const from = middleIn(flying.parent!, flying);
    flying.angle = (Math.atan2(y - from.y, x - from.x) * 180) / Math.PI + 180;
  };
  const openVaultAnimation = (vault: number, multiplier: number, value: number): Step<Host> => [
    set(`item_${vault}`, 'pick'),
    sound('safe_opening'),
    wait(1500),
    updateVaultValue(vault, value),
    place('safe_particles_fly_0', `item_pin_${vault}`),
    turnToward('safe_particles_fly_0', `multiplier_pin_${multiplier}`),
    set('safe_particles_fly_0', 'anim'),
    sound('multiplier_fly'),
    move('safe_particles_fly_0', `multiplier_pin_${multiplier}`, 350),
    set('safe_particles_fly_0', 'default'),
    set(`multiplier_${multiplier}`, 'dim_anim'),
    voiceOverAnimation(vault, multiplier),
  ];
  /** The vault that the team keeps closed until the end. */
  const flyVaultAnimation = (vault: number): Step<Host> => [
    play(`item_${vault}`, 'fly'),
    sound('safe_flies_down'),
    place('fly_safe', `item_${vault}`),
    set('fly_safe', 'show'),
    set('fly_items', `safe_${vault}`),
    move('fly_safe', 'pin_0', 583),
    set('fly_safe', 'default'),
    set('prize_vault_anim', 'anim'),
    set('selected_items', `safe_${vault}`),
  ];
  const animateFlyingBooster = (booster: GlimBossState['boosterApplied']): Step<Host> => {
    if (!booster) return undefined;
    const t = booster.type.toLowerCase();
    return [
      place(`${t}_diamond_fly`, `item_pin_${booster.vaultId}`),
      sound('booster_revealed'),
      play(`${t}_diamond_fly`, `${t}_diamond_intro_anim`),
      sound('booster_fly_collected'),
      move(`${t}_diamond_fly`, `${t}_booster_pins`, 500),
      set(`${t}_diamond_fly`, 'default'),
      set(`${t}_diamond`, `${t}_show`),
      set('offers_diamond_pop_ups', 'default'),
      set('offers_diamond_pop_ups', `${t}_win_anim`),
    ];
  };

  const closed = (view: GlimBossView) => vaults.filter((id) => !view.vaults.some((item) => item.id === id));
  const enableVaults = (view: GlimBossView): Step<Host> => closed(view).map((id) => [set(`item_${id}`, 'up'), touchable(`item_${id}`)]);
  const disableVaults = touchable(`item_[0..${firstDecision - 1}]`, false);

  const decisionButton = (view: GlimBossView): Step<Host> => {
    const isOurs = view.isCurrentPlayerPicker || view.isCurrentPlayerNextPicker;
    return [
      set('item_28', !isOurs ? 'disabled' : view.isAutoPick ? 'dim' : 'up'),
      touchable('item_28', view.isCurrentPlayerNextPicker && !view.isAutoPick && !view.isPicksEmpty),
    ];
  };

  const showFirstPickerPopup = (view: GlimBossView): Step<Host> =>
    !config.inRoom &&
    view.nextPicker && [
      loadPicture('picker_pop_up/item_player', view.nextPicker.imageUrl),
      text('picker_pop_up/dialog_user_name_txt', view.nextPicker.userName),
      set('picker_pop_up/user_name', view.isCurrentPlayerNextPicker ? 'you' : 'user'),
      play('picker_pop_up', 'show'),
    ];
  const showPickerPopup = (view: GlimBossView): Step<Host> =>
    !config.inRoom &&
    view.nextPicker && [
      loadPicture('regular_picker_popup/item_player', view.nextPicker.imageUrl),
      text('regular_picker_popup/picks_txt', view.picksLeft),
      text('regular_picker_popup/round_txt', view.level),
      set('regular_picker_popup/last_round', view.level === lastLevel ? 'last_round' : 'round'),
      play('regular_picker_popup', 'show'),
    ];

  const buildResponseAnimation = (state: GlimBossState, view: GlimBossView): Step<Host> => {
    const vault = state.levelStarted ? -1 : (view.currentPicker?.selectedVault ?? -1);
    const opened = state.selectedItems.findLast(({ id, multiplierId }) => id === vault && multiplierId >= 0);
    const value = opened ? valueOf(state, opened.multiplierId) : 0;
    return [
      disableVaults,
      state.levelStarted && (state.level === 1 ? showFirstPickerPopup(view) : showPickerPopup(view)),
      updateTimer('picker_timer', state, !view.isPicksEmpty),
      opened && openVaultAnimation(opened.id, opened.multiplierId, value),
      animateFlyingBooster(state.boosterApplied),
      state.boosterApplied && showBoard(state),
      view.isLastRoundForLevel
        ? set('level_end', 'anim')
        : view.isCurrentPlayerNextPicker && [set('your_turn', 'show'), enableVaults(view)],
      !view.isCurrentPlayerNextPicker && set('your_turn', 'default'),
    ];
  };

  // --- the boss and his offers ---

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
    return [
      touchable('item_[26..27]', false),
      own.selectedItem === decisions.KEEP ? set('item_26', 'down') : set('item_27', 'down'),
      text('keep_txt', times(view.keepMultiplier)),
      text('trade_txt', times(view.tradeMultiplier)),
      sound('vaults_prizes_revealed'),
      set('trade_result', isKept(own.selectedItem, view) ? 'keep' : 'trade'),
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

  const finish = ({ uid }: GlimBossState, view: GlimBossView): Step<Host> => [
    updateTradePopup(view),
    closeOffer,
    () => timer?.end(),
    stop('bg_sound'),
    view.currentPlayer
      ? [
          play('end_popup', 'show'),
          text('txt_total_win', times(view.currentPlayer.multiplier)),
          par(table.countWin('txt_total_win', view.currentPlayer.multiplier), config.inRoom ? wait(2500) : actions.click('btn_backToGame')),
          play('end_popup', 'hide'),
        ]
      : wait(1500),
    actions.event(SocialBonus.gameOver, { socialBonusId: uid }),
    play('game', 'hide'),
  ];

  // --- steps ---

  const showHeader = (state: GlimBossState, view: GlimBossView): Step<Host> => [
    text('picks_left_txt', words(host, 'boss_picks', view.picksLeft)),
    text('level_txt', words(host, view.level === lastLevel ? 'boss_last_round' : 'boss_round', view.level)),
    showPlayers(state),
  ];
  const animate = (state: GlimBossState, view: GlimBossView): Step<Host> => {
    const asked = questionIn(state, view);
    const isAskedAlready = asked !== '' && asked === question;
    const begin = (): void => void (question = asked);
    return [
      showHeader(state, view),
      decisionButton(view),
      !isAskedAlready && !view.isStartOfferChoosingRound && !view.gameOver && closeOffer,
      view.gameOver
        ? finish(state, view)
        : isAskedAlready
          ? followAnswers(state, view)
          : view.isStartOfferChoosingRound
            ? [begin, processChoosingOffer(state, view), showImproveOfferPopup(view)]
            : [buildResponseAnimation(state, view), asked !== '' && [wait(900), begin, showTradePopup(state, view)]],
    ];
  };

  /** A tap on a vault or a decision goes to the server, and the button shows that it has been heard. */
  for (const id of range(decisions.SURPRISE + 1))
    host.on(resources.getResource(`item_${id}`).tapped, () => {
      table.choose(id);
      if (id < firstDecision) host.start((me) => me.animate(disableVaults, set(`item_${id}`, 'chosen')));
      else host.start((me) => me.animate(touchable(`item_[24..28]`, false), set(`item_${id}`, 'down')));
    });

  return {
    open(step) {
      const [state, view] = readStep(step);
      const isStart = state.roundId === 0;
      const hasKept = state.selectedItems.some(({ id }) => id === state.firstPickedId);
      return [
        disableVaults,
        touchable('item_[24..28]', false),
        showBoard(state),
        state.multiplierInfos.map(({ id, opened }) => opened && set(`multiplier_${id}`, 'dim')),
        state.selectedItems.map(({ id, multiplierId }) =>
          id >= firstDecision || multiplierId < 0
            ? undefined
            : [set(`item_${id}`, 'opened'), updateVaultValue(id, valueOf(state, multiplierId))],
        ),
        actions.soundButton('sound_btn', 'up', 'dis'),
        sound('bg_sound'),
        setPrizePoolValue(table, 'prize_pool_txt'),
        showHeader(state, view),
        play('game', 'show'),
        hasKept &&
          (isStart
            ? flyVaultAnimation(state.firstPickedId)
            : [set(`item_${state.firstPickedId}`, 'gone'), set('selected_items', `safe_${state.firstPickedId}`)]),
        animate(state, view),
      ];
    },
    step: (step) => animate(...readStep(step)),
  };
};

export default ((table) => bossGame(glimBossPlayer, table)) satisfies TeamGame;
