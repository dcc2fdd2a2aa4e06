import { PictureHolder } from '../../../framework/views/pictures.ts';
import type { Host } from '../../../runtime/host.ts';
import { range } from '../../../runtime/numbers.ts';
import { par, type Step, wait } from '../../../runtime/steps.ts';
import { words } from '../../../runtime/words.ts';
import { SocialBonus, type SocialBonusStepDto, type SocialLiftSittingUserDto } from '../api.ts';
import type { TeamGame, TeamShow, TeamTable } from '../team-game.ts';
import { offersOf } from './offers.ts';
import { setPrizePoolValue } from './prize-pool-text.ts';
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
import { turnTimer } from './turn-timer.ts';
import { times, vaultsOf } from './vaults.ts';

type ShownPlayer = Pick<
  GlimBossPlayer,
  'userId' | 'userName' | 'slotId' | 'isActive' | 'isCurrentPicker' | 'isNextPicker' | 'multiplier' | 'imageUrl'
>;
export type PlayerModel = (player: PlayerRecord, sitting?: SocialLiftSittingUserDto) => ShownPlayer;

/** Both generations play alike, and know their players in their own way. */
export const bossGame = (playerOf: PlayerModel, table: TeamTable): TeamShow => {
  const { actions, host, resources, ownId, users, config } = table;
  const { set, play, text, sound, stop, touchable } = actions;
  const timer = turnTimer(table);
  const offers = offersOf(table, timer);
  const { valueOf, showBoard, updateVaultValue, openVaultAnimation, flyVaultAnimation, animateFlyingBooster, enableVaults, disableVaults } =
    vaultsOf(table);

  const readStep = ({ data }: SocialBonusStepDto): [GlimBossState, GlimBossView] => {
    const state = GlimBossGameStateDto(data, 'GlimBoss');
    return [state, viewOf(state, ownId, users, playerOf)];
  };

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

  // --- a pick ---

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
      timer.updateTimer('picker_timer', state, !view.isPicksEmpty),
      opened && openVaultAnimation(opened.id, opened.multiplierId, value),
      animateFlyingBooster(state.boosterApplied),
      state.boosterApplied && showBoard(state),
      view.isLastRoundForLevel
        ? set('level_end', 'anim')
        : view.isCurrentPlayerNextPicker && [set('your_turn', 'show'), enableVaults(view)],
      !view.isCurrentPlayerNextPicker && set('your_turn', 'default'),
    ];
  };

  const finish = ({ uid }: GlimBossState, view: GlimBossView): Step<Host> => [
    offers.updateTradePopup(view),
    offers.closeOffer,
    timer.end,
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
    const asked = offers.questionIn(state, view);
    const isAskedAlready = offers.isAsked(asked);
    const begin = offers.begin(asked);
    return [
      showHeader(state, view),
      decisionButton(view),
      !isAskedAlready && !view.isStartOfferChoosingRound && !view.gameOver && offers.closeOffer,
      view.gameOver
        ? finish(state, view)
        : isAskedAlready
          ? offers.followAnswers(state, view)
          : view.isStartOfferChoosingRound
            ? [begin, offers.processChoosingOffer(state, view), offers.showImproveOfferPopup(view)]
            : [buildResponseAnimation(state, view), asked !== '' && [wait(900), begin, offers.showTradePopup(state, view)]],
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
