/*
 * Runs the board of the doors game, from loading its data to the end of the popup. openBoard asks
 * for game, settings, board and tokens first, then shows Board, whose body reads board and tokens
 * from the host. A tapped window comes back from carriages, passes the isShowing check and the
 * ready gate, and reaches processWindowPick, which opens the door, shows and pays the rewards and
 * may bring the next cabin. The popup ends by itself on an unknown outcome or when the run is
 * over.
 */
import type { SceneNode } from '../../../engine/nodes/node.ts';
import { playMusic, sound } from '../../../framework/motion/motion.ts';
import { busy, orTellFailure } from '../../../framework/popups/busy.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { sessionVisit } from '../../../framework/screen/session-visit.ts';
import { tutorial } from '../../../framework/tutorial/tutorial.ts';
import { bindImage, bindText } from '../../../framework/views/dynamic-art.ts';
import { showTimer, timerParts } from '../../../framework/views/kit-views.ts';
import { button, closes, counted, holder, label, progress, states } from '../../../framework/views/view.ts';
import type { PickGame, PickGameBoard, PickResult } from '../../../minigames/pick-games/api.ts';
import type { Host } from '../../../runtime/host.ts';
import { Signal } from '../../../runtime/signal.ts';
import { Gate, shared } from '../../../runtime/turns.ts';
import { words } from '../../../runtime/words.ts';
import { arenaTips, onBoard, type Pay, runOver, showGameRules, showTokens, tellUnlessGone, totalTokens } from '../kit/api.ts';
import { carriages, showCabins } from './carriages.ts';
import { doors, type DoorsGameSettings, getSettings, log, train } from './game.ts';
import { type JackpotBar, jackpotBar, jackpotTip } from './jackpot-bar.ts';
import {
  boardAssetKey,
  hasUpgrade,
  isMilestone,
  isUpgrade,
  isWheel,
  isWheelMultiplier,
  multiplierOf,
  paid,
  updateRewardsPopupRewards,
} from './model.ts';
import { addPickALock, showOffer } from './offers.ts';
import { OutOfTicketsPopup, RewardsPopup, SeasonOverPopup } from './popups.ts';
import { night as theme } from './theme.ts';
import { playWheelOf } from './wheel.ts';

export const tutorialType = 'doors-game';

const rules = {
  assetId: 'doorsgame',
  title: 'doors_title',
  theme,
  rules: [
    ['DoorsGame/ticket', 'doors_rule1'],
    ['DoorsGame/door', 'doors_rule2'],
    ['DoorsGame/wheel', 'doors_rule3'],
  ],
} as const;

/**
 * The entries tie a name used in the body to a node id in doors.scene.ts, so both sides must
 * change together. The mole's three states are named there too.
 */
const Board = popup(
  'DoorsGame/GameBoardVer2/sceneGameBoard@.object',
  {
    ...timerParts,
    header: holder('headerHolder'),
    train: holder('train'),
    cabins: holder('progressCabins'),
    jawBarHolder: holder('jawBarHolder'),
    flyPinCenter: holder('flyPinCenter'),
    mole: states('mole', 'waits', 'punches', 'cheers'),
    tickets: button('ticketsBtn'),
    tokens: label('tokensTxt'),
    nextToken: progress('tokensProgress'),
    purchase: counted(button('purchaseBtn')),
    pickALock: holder('pickALockHolder'),
    booster: counted(button('boosterBtn')),
    fade: button('fadeNode'),
    outOfTickets: label('outOfTicketsTxt'),
    info: counted(button('infoBtn')),
    close: counted(closes('closeBtn', 'CLOSE')),
  },
  async (view, { game: { finishTime, guid }, settings }: { readonly game: PickGame; readonly settings: DoorsGameSettings }, host) => {
    const [tokens, board] = [host.get(doors.tokens), host.get(doors.board)];
    // Stays shut until the tutorial is over. A tap made after the look but before that waits here
    // and is then played, instead of being lost.
    const ready = new Gate();
    /** All doors stand open for a look. Whoever taps one meanwhile wants to open none. */
    let isShowing = board.value.opened.length === 0;
    const cabin = carriages(host, view.train, async (window) => {
      if (isShowing) return;
      await ready.wait(host);
      await processWindowPick(window);
    });
    const failed = new Signal();
    const tip = arenaTips(host, tokens);
    view.close.enabled = false;
    view.booster.enabled = false;
    playMusic(host, 'DoorsGame/music');
    showTimer(host, view, finishTime);

    // Undefined while the bar loads, and for good when the tooltips are enabled, which is why
    // later calls go through `bar?.`.
    let bar: JackpotBar | undefined;
    if (!settings.isJawTooltipsEnabled)
      host.start(async () => {
        bar = await jackpotBar(host, view.jawBarHolder, view.flyPinCenter);
        bar.show(board.value);
      });
    if (settings.isPickALockEnabled) host.start(() => addPickALock(host, view.pickALock));

    // Keeps the dark away during a pick. The last ticket may be gone while its door still opens;
    // without this flag the fade would then cover the train before the reward is seen.
    let isPlaying = false;
    /** Without tickets the train stands in the dark, and every touch leads to new ones. */
    const showWhetherInactive = () => void (view.fade.visible = !isPlaying && totalTokens(tokens.value) === 0);
    const move = onBoard(host, doors, (now) => {
      showCabins(view.cabins, now);
      bar?.show(now);
      host.start(() => cabin.show(now));
      const assetId = boardAssetKey(now);
      host.start((me) => bindText(me, { assetId, assetName: 'out_of_tickets_text' }, view.outOfTickets));
      host.start(() => bindImage(host, { assetId, assetName: 'background' }, view.header));
    });
    tokens.watch(host, (now) => {
      showTokens(view, now);
      showWhetherInactive();
    });

    // Keeps a fixed order: popups for charm, upgrade and finds, then the payment, the multipliers
    // and at last the wheel. `at` is the board as it was before the pick, since board.value may
    // have moved on by now.
    async function showRewards(me: Host, at: PickGameBoard, result: PickResult, door: SceneNode, pay: Pay): Promise<void> {
      const { rewardInfoList: found, realPickResult } = result;
      const assetId = boardAssetKey(at);
      if (realPickResult === 'LUCKY_CHARM') await me.show(RewardsPopup, { kind: 'charm', skus: [], assetId });
      if (hasUpgrade(result)) {
        // The milestone of the old board comes first, then that of the current one. A board
        // without one adds nothing, so the list has two, one or no entries.
        const raised = [at, board.value].flatMap(({ rewards }) => rewards.find(isMilestone) ?? []);
        await me.show(RewardsPopup, { kind: 'upgrade', skus: raised, assetId });
      }
      const listed = updateRewardsPopupRewards(found, at.isLastBoard);
      const isGrand = at.isLastBoard && result.outcome === 'BOARD_COMPLETED';
      if (isGrand) await me.animate(sound('DoorsGame/won'));
      if (listed.length > 0) await me.show(RewardsPopup, { kind: isGrand ? 'grand' : 'found', skus: listed, assetId });
      // Wheels, multipliers and upgrades have their own steps here and are not paid as things.
      // Coins plus a wheel give one thing; a wheel alone gives an empty list, yet pay still runs;
      // a multiplier alone skips pay.
      const things = found.filter((sku) => !isWheel(sku) && !isWheelMultiplier(sku) && !isUpgrade(sku)).map(paid);
      // A wheel counts up its own coins, so the balance must not wait for us any longer.
      if (things.length > 0 || found.some(isWheel)) await pay(door, things);
      for (const sku of found.filter(isWheelMultiplier)) await bar?.updateMultiplier(door, multiplierOf(sku));
      if (await playWheelOf(me, at, result)) bar?.updateAfterWheel();
    }

    async function goToNextCabin(): Promise<void> {
      view.mole.state = 'cheers';
      await cabin.goToNextCabin(board.value);
      showCabins(view.cabins, board.value);
      bar?.show(board.value);
      await cabin.showWhoIsOnBoard(board.value);
    }

    // Compares the board before the pick with the current one: id 7 then and 8 now brings the next
    // cabin, 7 both times leaves the train where it is. UNKNOWN ends the popup through `failed`; a
    // continued session with 0 picks is merely logged.
    async function handlePickOutcome({ outcome, itemsLeft, totalPicksAmount }: PickResult, at: PickGameBoard): Promise<void> {
      log.info(`Doors Game: pickOutcome: ${outcome}, itemsLeft: ${itemsLeft}, totalPicksAmount: ${totalPicksAmount}`);
      if (outcome === 'UNKNOWN') {
        log.error('Doors Game: Unknown HandlePickOutcome!');
        failed.emit();
      }
      if (outcome === 'SESSION_CONTINUED' && totalPicksAmount === 0) log.info('Doors Game: ContinueCurrentSession with 0 ExtraTickets!');
      // After the terminus a new train comes in. A board that could not be read anew stays.
      if (outcome === 'BOARD_COMPLETED' && board.value.currentBoardId !== at.currentBoardId) await goToNextCabin();
    }

    const processWindowPick = shared(host, async (me, window: number) => {
      // A tap on a door that is open already ends here, before any pick is made.
      if (cabin.isOpen(window)) return;
      // Kept before move runs, because rewards and outcome are judged against the board the tap
      // was made on.
      const at = board.value;
      isPlaying = true;
      view.booster.enabled = false;
      view.mole.state = 'punches';
      host.start((one) => one.animate(sound('DoorsGame/punch')));
      const picked = move([window], async (result, pay) => {
        await cabin.open(window, { result: result.realPickResult, rewards: result.rewardInfoList });
        await showRewards(me, at, result, cabin.doorOf(window), pay);
        await handlePickOutcome(result, at);
      }).finally(() => {
        // Runs after success and failure alike, so a failed pick cannot leave the booster off or
        // the mole punching. The flag must fall first, as showWhetherInactive reads it.
        isPlaying = false;
        view.booster.enabled = true;
        view.mole.state = 'waits';
        showWhetherInactive();
      });
      await orTellFailure(me, picked, tellUnlessGone(train));
    });

    /** Answers whether there are tickets again. */
    async function showOfferAndUpdateGameStatus(me: Host): Promise<boolean> {
      if (!(await showOffer(me, 'DOORS_GAME', true))) tip(view.tickets, 'doors_offerLater');
      // Asked for whether or not the offer was taken, so that the count below rests on fresh
      // tokens.
      await me.ask(doors.refreshTokens);
      return totalTokens(tokens.value) > 0;
    }

    // The intro goes step by step: cabin, look behind the doors, tutorial, then play. Info and
    // purchase get their listeners at the end, so they do nothing before that, just as booster and
    // close are still disabled.
    host.start(async (me) => {
      await cabin.show(board.value);
      await cabin.showWhoIsOnBoard(board.value);
      isShowing = false;
      await tutorial(me, tutorialType, 'Remote', [
        { text: words(me, 'doors_tutorial'), highlight: ['train'] },
        { text: words(me, 'doors_tutorialCabin'), highlight: ['progressCabins'] },
      ]);
      ready.isOpen = true;
      host.on(view.info.tapped, () => showGameRules(host, rules));
      host.on(view.purchase.tapped, () => showOfferAndUpdateGameStatus(host));
      view.booster.enabled = true;
      view.close.enabled = true;
      if (settings.isJawTooltipsEnabled) await jackpotTip(me, view.mole);
    });
    host.on(view.tickets.tapped, () => tip(view.tickets, 'doors_moreTickets'));
    host.on(view.booster.tapped, () => tip(view.booster, 'doors_charm'));
    host.on(view.fade.tapped, async () => {
      const wish = await host.show(OutOfTicketsPopup, boardAssetKey(board.value));
      return wish === 'PURCHASE' && showOfferAndUpdateGameStatus(host);
    });

    // Whichever comes first ends the board: false after a failure, 'OVER' when the run has ended.
    // openBoard follows up with the season popup for 'OVER' alone.
    return Promise.race([
      host.next(failed).then(() => false as const),
      runOver(host, { endsAt: finishTime, configId: guid }, train).then(() => 'OVER' as const),
    ]);
  },
  { showing: { snapshot: true } },
);

/** Opens the train in front of lobby or machine. */
export const openBoard = sessionVisit(async (host: Host, activationSource: string) => {
  const visit = await busy(host, async (me) => {
    const game = await me.ask(train);
    // Without a game no board is asked for, though the tokens are. Board reads both with host.get,
    // so they are fetched before it is shown.
    const [settings] = await Promise.all([getSettings(me), game && me.ask(doors.board), me.ask(doors.tokens)]);
    return { game, settings };
  });
  if (!visit) return;
  const { game, settings } = visit;
  if (!game) return void (await host.show(SeasonOverPopup));
  log.info(`Doors Game: opened from ${activationSource}`);
  if ((await host.show(Board, { game, settings })) === 'OVER') await host.show(SeasonOverPopup);
});
