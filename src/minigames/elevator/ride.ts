/** One ride: floor after floor, until the top, until a bomb, or until the player has enough. */

import { FeatureInfo } from '../../features/shared/feature-info/api.ts';
import { purseParts, showPurse } from '../../framework/motion/coins.ts';
import { popup } from '../../framework/popups/popup.ts';
import { covered } from '../../framework/popups/waiting.ts';
import { routeErrorPopup } from '../../framework/toolkit/popups.ts';
import { checkTutorial, skipTutorial } from '../../framework/tutorial/progress.ts';
import { tutorial } from '../../framework/tutorial/tutorial.ts';
import { bindImage } from '../../framework/views/dynamic-art.ts';
import { rows } from '../../framework/views/rows.ts';
import { back, button, closes, counted, holder, label, sceneView, states, type View } from '../../framework/views/view.ts';
import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { logEvent } from '../../runtime/server.ts';
import { play } from '../../runtime/steps.ts';
import { words } from '../../runtime/words.ts';
import { showOnItsWay } from '../../store/payments/api.ts';
import type { Sku } from '../../store/rewards/api.ts';
import { showWinningPopup, type WinningPopupConfiguration } from '../../store/winning/api.ts';
import { ActChallenge, showActProgress } from './act-challenge.ts';
import { AdStates } from './ads.ts';
import { type PickZone, pickZone } from './doors.ts';
import { type Bomb, bombPopup, extraPickParts, loadExtraPickPaymentOption, sellExtraPick, type Ways, waysToPick } from './extra-pick.ts';
import {
  buildCombinations,
  buildFloors,
  type Combination,
  type ElevatorGameInfo,
  floorType,
  isLastLevel,
  isOver,
  isVip,
  isWaitingForPick,
  levelText,
  maxCoinsText,
} from './model.ts';
import { confirmExtraPick, type Moved, openDoor } from './moves.ts';
import { isPickOnItsWay, takePaidPick } from './paid-pick.ts';
import { ElevatorServer, type GameState } from './server.ts';
import { ElevatorLevelSettings, infoAssetKey, infoPagesTag, infoSkinId } from './settings.ts';
import { assetsOf, showPrize, showSummary } from './summary.ts';

const log = logger('Elevator', Category.FEATURE);

/**
 * The look comes from the floor's type, the lamp from where the floor lies relative to the lift;
 * the two are set independently.
 */
const Storey = sceneView('MiniGame/Elevator/sceneFloor.object', {
  look: states('floor', 'REGULAR', 'GOLD', 'SHINY'),
  lamp: states('floorLamp', 'ahead', 'here', 'passed'),
});
const Prize = sceneView('MiniGame/Elevator/sceneFloorPrize.object', {
  look: states('floorPrize', 'hidden', 'found'),
  icon: holder('floorPrizeIcon'),
  amount: label('floorPrizeTxt'),
});

/**
 * The two spread sets let this one view be handed straight to sellExtraPick and showPurse, which
 * find their own controls in it.
 */
const parts = {
  ...extraPickParts,
  hall: states('hall', 'REGULAR', 'GOLD', 'SHINY'),
  gate: states('gate', 'open', 'opens', 'closes', 'rides'),
  fade: states('fade', 'on', 'off'),
  music: states('backgroundSound', 'on', 'off'),
  levelLook: states('levelIndication', 'regular', 'vip'),
  level: label('levelTxt'),
  floors: holder('floors'),
  prizes: holder('floorPrizes'),
  doors: holder('doors'),
  hint: label('hintTxt'),
  challenge: holder('challengeProgressPlaceholder'),
  rewards: holder('rewards'),
  grab: counted(button('grabAndGoBtn')),
  grabFrom: label('grabFromTxt'),
  grabLook: states('grabAndGo', 'locked', 'waitForPick', 'picking'),
  panel: states('extraPickPanel', 'appear', 'disappear'),
  noThanks: counted(button('noThanksBtn')),
  ...purseParts,
  info: counted(button('infoBtn')),
  close: counted(button('closeBtn')),
};
type RideView = View<typeof parts>;

/**
 * The state is a snapshot from the moment the popup is shown. PickingScreen starts from it and
 * then keeps its own, newer one.
 */
interface Ride {
  readonly info: ElevatorGameInfo;
  readonly state: GameState;
}

const IntroPopup = popup(
  'MiniGame/Elevator/Popups/IntroVer2/sceneIntroPopup.object',
  { background: holder('introImage'), prize: holder('maxCoins'), coins: label('maxCoinsTxt'), go: counted(closes('startBtn', 'GO')) },
  (view, info: ElevatorGameInfo, host) => {
    view.prize.visible = info.clientInfo.showMaxCoinsReward;
    view.coins.text = maxCoinsText(info);
    host.start(() => bindImage(host, { assetId: assetsOf(info), assetName: 'intro' }, view.background));
  },
);

/** Who has left a ride is asked before it goes on. */
const RestorePopup = popup(
  'MiniGame/Elevator/Popups/sceneRestorePopup@.object',
  {
    floor: label('floorTxt'),
    rewards: holder('rewards'),
    rideOn: counted(closes('rideOnBtn', 'KEEP_PLAYING')),
    exit: counted(closes('exitBtn', 'EXIT')),
  },
  (view, { info, state }: Ride, host) => {
    // Levels count from 0 and players count from 1, so level 4 reads as floor 5.
    view.floor.text = words(host, 'elevator_restoreOn', state.level + 1);
    // showSummary hands back a function that draws a state. One drawing is enough here, while Lift
    // keeps the function and calls it again after each change.
    showSummary(host, view.rewards, info)(state);
  },
  { assets: 'MiniGame/Elevator' },
);

const LosePopup = popup(
  'MiniGame/Elevator/Popups/sceneLosePopup@.object',
  { floor: label('floorTxt'), ok: counted(closes('okBtn', 'CLOSE')) },
  (view, { level }: GameState, host) => void (view.floor.text = words(host, 'elevator_lostOn', level + 1)),
);

const openInfo = (host: Host, { heroId, clientInfo }: ElevatorGameInfo): Promise<unknown> =>
  host.ask(FeatureInfo.open, {
    skinId: infoSkinId,
    title: words(host, 'elevator_title'),
    dynamicAssetTag: infoAssetKey(clientInfo.assetKey),
    staticAssetsTag: infoPagesTag(heroId),
  });

/** Pays all that the ride has brought. False when the player rides on, and nothing when it has failed, which they have been told. */
async function collect(host: Host, { gameId }: ElevatorGameInfo, rewards: readonly Sku[], isAtTop: boolean): Promise<boolean | undefined> {
  // The title and the button follow isAtTop, and only below the top is there a button for riding
  // on. The prizes are merged for display; the server is given just the game id.
  const wanted: WinningPopupConfiguration = {
    title: words(host, isAtTop ? 'elevator_topTitle' : 'elevator_grabTitle'),
    skuLayout: rewards,
    mergeSkus: true,
    collectBtn: {
      content: words(host, isAtTop ? 'elevator_collect' : 'elevator_grab'),
      // The ride is paid from this click and not before the popup opens, so a player who chooses
      // to ride on has not ended anything on the server.
      clicked: (me) => me.ask(ElevatorServer.collect, { gameId }),
    },
    ...(!isAtTop && { laterBtn: { content: words(host, 'elevator_rideOn') } }),
  };
  try {
    return await showWinningPopup(host, wanted);
  } catch (error) {
    // Once the host has ended there is nobody left to answer, so the error goes on to the caller
    // instead of becoming undefined.
    if (host.ended) throw error;
    log.error('Something goes wrong with ElevatorMiniGame --->', error);
    return undefined;
  }
}

/** The last picture of a ride: the top floor, or the end at a bomb. What could not be paid waits on the server. */
async function endOfGame(host: Host, info: ElevatorGameInfo, state: GameState): Promise<boolean> {
  // A failed payment comes back as undefined and is turned into false, which the ride reports as
  // LATER. A later visit finds the same finished state and offers the payment again.
  if (state.info.lastLevelReached) return (await collect(host, info, state.rewards, true)) ?? false;
  // Trouble with this popup does not change the result: the error is caught, shown to the player
  // unless the host has ended, and the ride still counts as over.
  await host.show(LosePopup, state).catch((error: unknown) => host.ended || routeErrorPopup(host, error));
  return true;
}

/** A floor's doors, and whatever tells where the lift is. */
class Lift {
  /**
   * Unset until the first stopAt has finished, and replaced on each floor. Read it from the lift
   * every time rather than keeping a copy, which would point to the doors of an earlier floor.
   */
  zone!: PickZone;
  readonly #summary;
  readonly #prizes;
  readonly #floors;
  #floor: Host | undefined;

  constructor(
    private readonly host: Host,
    private readonly view: RideView,
    private readonly info: ElevatorGameInfo,
    readonly act: ActChallenge,
  ) {
    this.#summary = showSummary(host, view.rewards, info);
    // A combination without a reward still gets its row, but no icon or caption is drawn for it.
    this.#prizes = rows(host, view.prizes, Prize, (tile, { reward, isMatched }: Combination & { id: number }, me) => {
      tile.look.state = isMatched ? 'found' : 'hidden';
      return reward && showPrize(me, { icon: tile.icon, caption: tile.amount }, reward);
    });
    this.#floors = rows(host, view.floors, Storey, (storey, { type, lamp }: StoreyState) => {
      storey.look.state = type;
      storey.lamp.state = lamp;
    });
  }

  /** Stops at the floor of this state. */
  async stopAt(state: GameState): Promise<void> {
    const { view, info, host } = this;
    // The doors of each floor live on a child host of their own. The old one is ended first, so
    // that what was started for the last floor does not run on beside the new doors.
    this.#floor?.end();
    this.#floor = host.child();
    view.hall.state = floorType(info.levelsInfo, state.level);
    view.level.text = levelText(state);
    view.levelLook.state = isVip(info, state) ? 'vip' : 'regular';
    // With the lift at level 3, floor 2 is passed, floor 3 is here and floor 4 is ahead. All lamps
    // are worked out again at each stop, since they depend on the current level.
    const lampOf = (level: number) => (level === state.level ? 'here' : level < state.level ? 'passed' : 'ahead');
    this.#floors.show(buildFloors(info.levelsInfo).map(({ level, type }) => ({ id: level, type, lamp: lampOf(level) })));
    this.showPrizes(state);
    this.#summary(state);
    this.zone = await pickZone(this.#floor, view.doors, info, state);
  }

  /**
   * Asks for the combinations alone, so that it can draw a floor already left, which has no full
   * game state, as well as the current one.
   */
  showPrizes({ combinations }: Pick<GameState, 'combinations'>): void {
    this.#prizes.show(buildCombinations(combinations).map((one) => ({ ...one, id: one.combinationId })));
  }
  showRewards(state: GameState, newType?: string): void {
    this.#summary(state, newType);
  }

  /** The gate closes, the lift rises, and opens on the next floor. */
  async rideTo(state: GameState): Promise<void> {
    // The order hides the change of floors: the gate is shut before stopAt swaps hall, doors and
    // prizes, and it opens only when both the ride animation and the new doors are ready.
    const { host, view } = this;
    await host.animate(play(view.gate, 'closes'));
    await Promise.all([this.stopAt(state), host.animate(play(view.gate, 'rides'))]);
    await host.animate(play(view.gate, 'opens'));
  }
}
interface StoreyState {
  readonly id: number;
  readonly type: 'REGULAR' | 'GOLD' | 'SHINY';
  readonly lamp: 'ahead' | 'here' | 'passed';
}

/** Explains what is new on a floor, once. */
async function explain(host: Host, view: RideView, { level }: GameState): Promise<void> {
  // Nothing here remembers what has been explained. The ride calls this before each wait for a
  // door, also when the player stays on the same floor after deciding not to grab. When both
  // levels are equal, the bombs come first.
  const { sharkTutorialLevel, grabAndGoActivationLevel, tutorialEndPopupLevel } = ElevatorLevelSettings;
  if (level === sharkTutorialLevel)
    await tutorial(host, 'elevator_bombs', 'Local', [{ text: words(host, 'elevator_tutorialBomb'), highlight: [view.doors] }]);
  if (level !== grabAndGoActivationLevel) return;
  await tutorial(host, 'elevator_grab_and_go', 'Local', [
    { text: words(host, 'elevator_tutorialGrab'), highlight: [view.grab] },
    ...(level === tutorialEndPopupLevel ? [{ text: words(host, 'elevator_tutorialEnd') }] : []),
  ]);
}

/**
 * The top floor is tested first, so it keeps its own hint although grabbing is long unlocked
 * there. With an activation level of 3, levels 0 to 2 speak of picking only, and level 3 is the
 * first to mention grabbing.
 */
const hintFor = (state: GameState): string =>
  isLastLevel(state)
    ? 'elevator_pickLast'
    : state.level < ElevatorLevelSettings.grabAndGoActivationLevel
      ? 'elevator_pick'
      : 'elevator_pickOrGrab';

const infoTutorial = 'elevator_info';

/**
 * OVER means that the ride is finished, LATER that it can be taken up again. Failures also end as
 * LATER.
 */
type Outcome = 'LATER' | 'OVER';

const PickingScreen = popup(
  'MiniGame/Elevator/sceneElevator.PickingScreen.object',
  parts,
  async (view, { info, state: first }: Ride, host): Promise<Outcome> => {
    const { gameId } = info;
    const [ads, act] = [new AdStates(host), new ActChallenge(host)];
    const lift = new Lift(host, view, info, act);
    // The one current state of the ride, shared by all the functions below. Only follow replaces
    // it, so they must read it when they run and not hold on to an older value.
    let state = first;
    logEvent(host, 'ELEVATOR_LEVEL_INFO', { label: 'Start', game_id: gameId, level: state.level });
    view.grabFrom.text = words(host, 'elevator_grabFrom', ElevatorLevelSettings.grabAndGoActivationLevel + 1);
    showPurse(host, view);
    host.on(view.info.tapped, () => openInfo(host, info));

    // Below the activation level the button stays locked, whatever look is asked for.
    const setGrab = (look: 'waitForPick' | 'picking') =>
      void (view.grabLook.state = state.level < ElevatorLevelSettings.grabAndGoActivationLevel ? 'locked' : look);

    /** Shows what a pick or a decision has changed, and goes up when the floor is over. */
    async function follow({ state: next, left }: Moved, picked?: number): Promise<void> {
      // This and the new rewards compare the old state with the next one, so both must be worked
      // out before state is overwritten.
      const hasLeft = next.level !== state.level;
      // After a move upwards, next already describes the new floor. The doors still on the screen
      // belong to the one left behind, so its contents are what must be revealed.
      const floor = left ?? next;
      // Rewards are taken to be added at the end: with 2 before and 3 now, the slice holds just
      // the third. If nothing was added it is empty, and no type is passed on as new.
      const won = next.rewards.slice(state.rewards.length);
      state = next;
      // A decision about an extra pick opens no door and comes without an id. The test is against
      // undefined because 0 would be a valid number for a door.
      if (picked !== undefined) await lift.zone.reveal(picked, floor);
      lift.showPrizes(floor);
      lift.showRewards(next, won[0]?.skuId);
      if (left) await lift.zone.showMissed(left);
      if (hasLeft) await lift.rideTo(next);
    }

    async function pick(itemId: number): Promise<undefined> {
      setGrab('picking');
      act.endTip();
      lift.zone.anticipate(itemId);
      try {
        // The server answers before anything is revealed. If the call fails, state is untouched
        // and the error passes through to the screen's own handler, which ends the visit as LATER.
        await follow(await openDoor(host, gameId, itemId), itemId);
      } catch (error) {
        if (!host.ended) log.error('Failed play a step');
        throw error;
      }
      return undefined;
    }

    /** Without another pick the ride goes on, or ends at the bomb. */
    const decline = () => covered(host, (me) => confirmExtraPick(me, gameId, 'NOTHING'));

    /** The panel of a golden floor, on which one more door may be worth it. */
    async function offerOnPanel(bomb: Bomb): Promise<Moved | 'LATER' | undefined> {
      // Without an offer to make, the pick is declined at once and no panel appears; the same
      // happens below when neither an ad nor gems can pay for it.
      if (!state.info.extraPickEnabled) return decline();
      const option = await covered(host, loadExtraPickPaymentOption);
      const ways = await waysToPick(bomb, option);
      if (!ways.ad && !ways.gems) return decline();
      view.fade.state = 'on';
      view.panel.state = 'appear';
      // Given to sellExtraPick as a function, so that the buttons can be changed while the offer
      // is open.
      const setButtons = ({ ad, gems }: Ways) => {
        view.ad.visible = ad;
        view.gems.visible = gems;
      };
      const answer = await sellExtraPick(host, view, bomb, { option, triggerType: 'extra_pick', ways, setButtons, decline: view.noThanks });
      // The offer stays on the screen until the server knows.
      const moved = answer === 'DECLINED' ? await decline() : answer;
      view.fade.state = 'off';
      await host.animate(play(view.panel, 'disappear'));
      return moved;
    }
    async function offerAfterBomb(bomb: Bomb): Promise<Moved | 'LATER' | undefined> {
      const answer = await bombPopup(host, bomb);
      return answer === 'DECLINED' ? decline() : answer;
    }

    /** False: the player comes back later. */
    async function decideAboutPick(): Promise<boolean> {
      act.endTip();
      // Built anew for each decision, because it captures the state of this moment.
      const bomb = { info, state, ads, act };
      // A pick that is already paid is taken first. Only when there is none does the player see an
      // offer, so nobody is asked to pay twice for the same pick.
      const paid = await covered(host, (me) => takePaidPick(me, gameId, state));
      const moved = paid ?? (await (state.info.waitExtraPickAfterBomb ? offerAfterBomb(bomb) : offerOnPanel(bomb)));
      if (!moved || moved === 'LATER') return false;
      await follow(moved);
      return true;
    }

    /** Nothing: the player rides on. */
    async function grabAndGo(): Promise<Outcome | undefined> {
      logEvent(host, 'ELEVATOR_GRAB_AND_GO_CLICKED', { game_id: gameId, level: state.level });
      view.music.state = 'off';
      const isCollected = await collect(host, info, state.rewards, false);
      // Three results are told apart: true ends the ride, undefined is a failed payment and leaves
      // it for later, and only false lets the player ride on, with the music back.
      if (isCollected !== false) return isCollected ? 'OVER' : 'LATER';
      view.music.state = 'on';
      return undefined;
    }

    async function begin(): Promise<void> {
      // Must come first: it creates the doors that the rest of the ride relies on.
      await lift.stopAt(state);
      // Level 0 alone does not make a ride new. One that waits there for a decision, or has ended
      // there, skips the intro and starts with an open gate.
      const isNew = state.level === 0 && !isWaitingForPick(state) && !isOver(state);
      // A new ride begins behind a closed gate, which opens once the intro has been dismissed.
      view.gate.state = isNew ? 'closes' : 'open';
      view.music.state = 'on';
      if (!isNew) return;
      await host.show(IntroPopup, info);
      await host.animate(play(view.gate, 'opens'));
      if (state.level !== ElevatorLevelSettings.miniGameInfoShowLevel || !(await checkTutorial(host, infoTutorial, 'Local'))) return;
      await openInfo(host, info);
      await skipTutorial(host, infoTutorial, 'Local');
    }

    async function ride(): Promise<Outcome> {
      await begin();
      host.start(() => showActProgress(host, act, view.challenge));
      for (;;) {
        // Each turn decides afresh from state: first whether the ride is over, then whether a pick
        // is waiting, and only then are the doors offered.
        if (isOver(state)) return (await endOfGame(host, info, state)) ? 'OVER' : 'LATER';
        if (isWaitingForPick(state)) {
          if (!(await decideAboutPick())) return 'LATER';
          // Back to the top, since the decision may have ended the ride: a declined pick after a
          // bomb is caught by the isOver test on the next turn.
          continue;
        }
        setGrab('waitForPick');
        view.hint.text = words(host, hintFor(state));
        await explain(host, view, state);
        // The doors idle only while the player is choosing, so this waits until the explanations
        // are done.
        lift.zone.idle(true);
        // The popup is set not to close on back by itself, so back is one of the choices here and
        // leaves the ride just as the close button does. The second value matters only for a pick,
        // where it is the door's id.
        const [what, itemId] = await host.choice({ pick: lift.zone.picked, grab: view.grab.tapped, close: view.close.tapped, back });
        lift.zone.idle(false);
        if (what === 'close' || what === 'back') return 'LATER';
        const outcome = what === 'pick' ? await pick(itemId) : await grabAndGo();
        // Nothing returned means that the ride goes on, after a pick or after a grab that was
        // called off.
        if (outcome) return outcome;
      }
    }

    try {
      return await ride();
    } catch (error) {
      if (host.ended) throw error;
      log.error('Something goes wrong with ElevatorMiniGame --->', error);
      await routeErrorPopup(host, error);
      return 'LATER';
    }
  },
  { back: false, showing: 'empty', assets: 'MiniGame/Elevator' },
);

/** Plays a ride from where it stands; one that nobody has asked for only if the player says so. False when they come back later. */
export async function playRide(host: Host, info: ElevatorGameInfo, isRestored = false): Promise<boolean> {
  // Asked for anew on each visit, so the ride resumes from what the server has recorded.
  const state = await covered(host, (me) => me.ask(ElevatorServer.state, { gameId: info.gameId }));
  // Any answer but KEEP_PLAYING counts as leaving.
  if (!state || (isRestored && (await host.show(RestorePopup, { info, state })) !== 'KEEP_PLAYING')) return false;
  // A pick whose payment is still under way must not be offered for sale again, so the player is
  // told to wait and the screen stays shut. One marked as paid goes on, and is taken by
  // decideAboutPick.
  if (isWaitingForPick(state) && !state.isExtraPickPaid && (await covered(host, (me) => isPickOnItsWay(me, info.gameId)))) {
    await showOnItsWay(host);
    return false;
  }
  return (await host.show(PickingScreen, { info, state })) === 'OVER';
}
