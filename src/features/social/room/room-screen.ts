/*
 * Shows the room as a popup and answers with how the player wants to go on. Showing it starts two
 * things side by side: the floor is filled with machines and people, and the lift brings the
 * player in. From then on, events of the room service change the picture, while taps on the floor
 * go to the characters' controller as cells. Buttons, sitting down at a machine and a failed
 * arrival all end in one choice, and that choice ends the popup.
 */
import { RoomEvents } from '../../../bonus/team/api.ts';
import { roomOf, settle } from '../../../engine/layout/layout.ts';
import type { Vector2D } from '../../../engine/nodes/values.ts';
import { playMusic } from '../../../framework/motion/motion.ts';
import { GenericErrorPopup } from '../../../framework/popups/generic-error.ts';
import { GenericPopup } from '../../../framework/popups/generic.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { covered } from '../../../framework/popups/waiting.ts';
import { placeOf } from '../../../framework/screen/place.ts';
import { tutorial } from '../../../framework/tutorial/tutorial.ts';
import { liesIn, middleOf } from '../../../framework/views/nodes.ts';
import { area, button, counted, fetchAssets, holder, label, sprite, states, type View } from '../../../framework/views/view.ts';
import { games } from '../../../lobby/api.ts';
import { answer } from '../../../runtime/bus.ts';
import { type Host, IFrames } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { clamp } from '../../../runtime/numbers.ts';
import { orNothingOn, Unreachable } from '../../../runtime/server.ts';
import { Signal } from '../../../runtime/signal.ts';
import { play } from '../../../runtime/steps.ts';
import { latest } from '../../../runtime/turns.ts';
import { words } from '../../../runtime/words.ts';
import type { LaunchSource } from './api.ts';
import { SocialLiftCharactersController } from './characters.ts';
import { liftAnimation, type LiftAnimationType } from './lift.ts';
import { type CellPosition, getCellContent, seats } from './model/floor.ts';
import { isometricToCartesian, getViewFloor } from './model/geometry.ts';
import { cellUnits, centerOf, corner, worldSize } from './plan.ts';
import type { SocialLiftService } from './service.ts';
import { showRunningBonus, showTrigger } from './trigger.ts';
import { playVideoOnScreen, roomMachines, roomProgress, showFloorText, showSky, skyParts } from './views.ts';

const log = logger('SocialLiftRoomController', Category.FEATURE);

/** What the player does at the end of a visit. */
export type UserChoice = 'UNKNOWN' | 'CLOSE_SOCIAL_LIFT' | 'PLAY_MACHINE_GAME' | 'RESTART_ROOM';

/**
 * The tap pointer appears twice for the same node: `pointer` plays its states, `pointerNode` moves
 * and shows it.
 */
const parts = {
  room: holder('room'),
  area: area('floorArea'),
  frame: holder('floorFrame'),
  world: holder('world'),
  ...skyParts,
  machines: holder('machinesHolder'),
  people: holder('people'),
  names: holder('names'),
  texts: holder('texts'),
  pointer: states('tapPointer', 'tap', 'gone'),
  pointerNode: holder('tapPointer'),
  screen: holder('screenVideo'),
  screenPicture: sprite('screenPicture'),
  floor: label('floorTxt'),
  machine: label('machineTxt'),
  progress: holder('progressHolder'),
  bonus: holder('holder_bonusGame'),
  bonusHeader: holder('bonusHeader'),
  left: holder('controlsLeft'),
  right: holder('controlsRight'),
  closeRoom: counted(button('closeBtn')),
  changeRoom: counted(button('changeRoomBtn')),
  info: counted(button('infoBtn')),
};
type RoomView = View<typeof parts>;

/** The pictures of the room, of its people, and of its progress if it has one. The first that doesn't come ends it. */
export async function downloadSocialRoomAssets(host: Host, progressType: string): Promise<boolean> {
  // They are fetched in this order, one after the other. Without a progress type the third entry
  // is left out, and the room does without that picture.
  const packages = [
    ["Social lift room's assets", 'SocialLiftModule'],
    ["Social lift character's assets", 'SocialLiftCharacters'],
    ...(progressType ? [['Social room progress assets', `social_room_progress_${progressType}`]] : []),
  ] as const;
  const load = async (me: Host) => {
    for (const [what, tag] of packages) {
      log.info(`${what} are loading`);
      if (!(await fetchAssets(me, tag))) {
        log.error(`${what} weren't loaded`);
        return false;
      }
      log.info(`${what} were loaded`);
    }
    return true;
  };
  // A load that ends with nothing, rather than with an answer, counts as a failure, so the caller
  // gets a plain yes or no.
  return (await orNothingOn(covered(host, load), Unreachable)) ?? false;
}

/** The cell under a point of the world. */
function cellAt({ x, y }: { readonly x: number; readonly y: number }): CellPosition {
  // The way back from pointOf: the corner's height is taken off first, then the flat point is cut
  // into cells. A flat point of 200, 130 lies in column 3, row 2. Rounding down turns -10 into -1
  // and not into 0, so points beyond the edge stay outside the floor. Nothing is clamped here; the
  // caller checks what the cell contains.
  const flat = isometricToCartesian({ x, y: y - corner.y }, corner.x);
  return { rowId: Math.floor(flat.y / cellUnits), columnId: Math.floor(flat.x / cellUnits) };
}
const Room = popup(
  'SocialLiftModule/FloorFeature/game/scene@.object',
  parts,
  async (view, { room, launchSource, lift }: Visit, host): Promise<UserChoice> => {
    const choice = new Signal<UserChoice>();
    // Kept beside the signal so that a later choice can be refused. If the player sits down at a
    // machine and then taps the close button, PLAY_MACHINE_GAME stands and the second choice is
    // only logged.
    let result: UserChoice | undefined;
    /** The first choice counts. */
    const setUserChoice = (now: UserChoice) => {
      if (result === undefined) {
        result = now;
        log.info(`Update user choice = ${now}`);
        choice.emit(now);
        return;
      }
      log.warn(`Unsuccessful set new user choice = ${now}.`);
      log.info(`Result is exist = ${result}.`);
    };
    const { roomModel } = room;
    const isFromLobby = launchSource === 'ARENA';
    // Coming from there, the room stays unseen until the lift animation calls viewShowed.
    if (isFromLobby) view.room.visible = false;

    const lookAt = follow(view, room);
    // A promise, on purpose not awaited here: the lift can move while pictures and people are
    // still loading. Whoever needs the controller waits for it.
    const characters = showFloor(host, view, room, setUserChoice);
    // Asked for before the buttons are connected, so that the first choice finds somebody waiting.
    const chosen = host.next(choice);
    host.on(view.closeRoom.tapped, () => setUserChoice('CLOSE_SOCIAL_LIFT'));
    host.on(view.changeRoom.tapped, () => setUserChoice('RESTART_ROOM'));
    host.on(view.info.tapped, () => showInfo(host));
    const viewShowed = () => {
      view.room.visible = true;
      lookAt(false);
    };
    view.left.visible = view.right.visible = false;
    host.on(room.bonusTriggered, (trigger) => showTrigger(host, trigger, 'socialLift_trigger_join'));
    // Runs beside the popup's answer, so the buttons above already work during the arrival. The
    // order inside matters: music and controls come after the lift, and the choice of a character
    // comes before the tutorial.
    host.start(async (me) => {
      try {
        await liftAnimation(me, roomModel, lift, viewShowed, characters);
      } catch (error) {
        // Once this host has ended, the error belongs to a room that is going away, so it is
        // passed on instead of being shown to the player.
        if (me.ended) throw error;
        me.report(error);
        await me.show(GenericErrorPopup, {});
        return setUserChoice('CLOSE_SOCIAL_LIFT');
      }
      playMusic(me, 'SocialLiftModule/music');
      view.left.visible = view.right.visible = true;
      // The tutorial waits until a character has been chosen. A running bonus, in contrast, is
      // started without waiting and goes on beside it.
      if (room.own?.characterType === 0) await (await characters).showSelectionScreen(0);
      if (room.runningBonus) me.start((one) => showRunningBonus(one, room));
      await showRound(me, view);
    });
    return chosen;
  },
  { showing: 'empty' },
);

/** Puts everything where the server says, and follows it from then on. */
async function showFloor(
  host: Host,
  view: RoomView,
  room: SocialLiftService,
  setUserChoice: (choice: UserChoice) => void,
): Promise<SocialLiftCharactersController> {
  const { roomModel } = room;
  const { roomNumber, gameId, loadingImageType, progressType } = roomModel;
  host.publish(RoomEvents.roomOpened);
  answer(RoomEvents, { bonusPlace: () => ({ node: view.bonus, machineId: gameId }) })(host);
  // What leads to the next team game would look out from behind the one that runs.
  host.on(host.get(IFrames), () => {
    view.progress.hidden = view.bonus.children.length > 0;
    view.bonusHeader.visible = view.progress.hidden;
  });
  showSky(view, loadingImageType);
  view.machine.text = (host.get(games).getById(gameId)?.name ?? '').toLocaleUpperCase();
  view.floor.text = getViewFloor(roomNumber);
  const cellClicked = new Signal<CellPosition>();
  // The newest tap takes the turn from an older one, whose end would otherwise hide the pointer in
  // the middle of the new animation.
  const pointerGone = latest(host, async (me) => {
    await me.animate(play(view.pointer, 'tap'));
    view.pointer.state = 'gone';
  });
  const characters = new SocialLiftCharactersController(host, room, {
    people: view.people,
    names: view.names,
    cellClicked,
    showTapingPointer(cell) {
      const { x, y } = centerOf(cell);
      // Half of the pointer's field of 128 × 64, so that its middle lies on the middle of the
      // cell.
      Object.assign(view.pointerNode, { x: x - 64, y: y - 32 });
      view.pointerNode.visible = true;
      host.start(() => pointerGone());
    },
    showText: (cell, key) => void host.start((me) => showFloorText(me, view.texts, centerOf(cell), key, '#ffe46a')),
  });

  // Both load at the same time. Everything below needs the machines; the progress may be missing,
  // hence the question marks on its calls.
  const [machines, progress] = await Promise.all([
    roomMachines(host, view.machines, Number(roomNumber), gameId),
    roomProgress(host, view.progress, progressType),
  ]);
  host.on(view.area.pointTouchUp, (touch) => {
    if (liesIn(view.people, view.area.game.touches.nodeAt(touch))) return; // an emoji is no place to go to
    const cell = cellAt(view.world.fromScreen(touch));
    // Cabinets rise above the floor, so a tap on one may fall on a point beyond the edge. For such
    // a point the machine under the finger is looked up and its seat taken as the goal. If there
    // is none, the outside cell is passed on as it is.
    const isFloor = getCellContent(cell).contentType !== 'UNKNOWN';
    cellClicked.emit((isFloor ? undefined : seats[machines.machineAt(touch)]) ?? cell);
  });
  host.start((me) => playVideoOnScreen(me, view.screen, view.screenPicture, gameId));
  const showSign = (machine: number, isAnimated: boolean) =>
    machines.showMachineStateIndication(machine, roomModel.machineIndicationOf(machine), isAnimated);
  // The present signs are set without animation; later changes arrive through the listener and are
  // animated.
  for (const seat of seats) showSign(getCellContent(seat).id, false);
  host.on(room.machineIndicationHasChanged, (machine) => showSign(machine, true));
  const known = roomModel.state.progress;
  if (known) progress?.setProgress(known.size, known.currentProgress);
  host.on(room.roomProgressHasChanged, (step) => progress?.updateProgress(step));

  // Works out the state of every seat anew instead of switching one on or off, so a machine that
  // somebody has just left stops as well.
  const showSpinning = () => {
    const playing = [...characters.characters.values()].filter(({ state }) => state === 'PLAYING_MACHINE');
    const taken = new Set(playing.map(({ currentTargetCell }) => getCellContent(currentTargetCell).id));
    for (const seat of seats) machines.showSpinningAnimation(getCellContent(seat).id, taken.has(getCellContent(seat).id));
  };
  host.on(characters.characterStateChanged, ({ userId, from, to }) => {
    // Only the player's own step from sitting down to sitting opens the game. Other people's
    // arrivals, or being in that state already, don't.
    if (userId === roomModel.ownId && from === 'SIT_DOWN_AT_MACHINE' && to === 'SITTING_BEHIND_MACHINE') setUserChoice('PLAY_MACHINE_GAME');
    if (to === 'PLAYING_MACHINE' || from === 'PLAYING_MACHINE') showSpinning();
  });
  host.on(room.userLeft, showSpinning);
  // Listening starts before the people already present are restored, so that nobody who comes or
  // goes meanwhile is missed. The last call then covers those who were playing from the start.
  characters.addUserEventListeners();
  await characters.restoreExistUsers();
  showSpinning();
  return characters;
}

/** Where the room is larger than the screen, this point of the screen comes to its middle. */
function lookAtPoint({ area, frame }: RoomView, pointNow: () => Vector2D, isGliding = false) {
  // The layout has to be up to date before the sizes below are read, above all after the screen
  // has been resized.
  settle(area.game);
  const [width, height] = roomOf(frame, area.width, area.height); // it fills what it has, and would stay as large as the last screen
  area.contentSize = { width, height };
  // The point comes as a function because its place on the screen is only right once layout and
  // content size have been set.
  const point = area.fromScreen(pointNow());
  const offset = area.contentOffset;
  // With an area 800 wide over a content of 1500, an offset of 100 and a point at 700, the new
  // offset is 100 + 700 - 400 = 400, within the limit of 700. A content smaller than the area has
  // a limit of 0 and stays put.
  const wanted = {
    x: clamp(offset.x + point.x - area.width / 2, 0, Math.max(0, width - area.width)),
    y: clamp(offset.y + point.y - area.height / 2, 0, Math.max(0, height - area.height)),
  };
  if (isGliding) area.scrollTo(wanted);
  else area.contentOffset = wanted;
}

/** The room follows the player, half of the way: its middle stays in sight. */
function follow(view: RoomView, room: SocialLiftService) {
  const { area, world } = view;
  const lookAt = (isGliding = true) => {
    const { own } = room;
    if (!own) return;
    const { x, y } = centerOf(own.position);
    // Only x is drawn towards the middle of the world: somebody at 1150 puts 950 in the centre,
    // halfway to 750. Height follows the player fully.
    lookAtPoint(view, () => world.toScreen({ x: (x + worldSize[0] / 2) / 2, y }), isGliding);
  };
  area.life.on(area.game.resized, () => lookAt(false));
  area.life.on(room.userPositionHasChanged, ({ isOwnCharacter }) => void (isOwnCharacter && lookAt()));
  return lookAt;
}

/** Newcomers learn what there is to do up here. */
async function showRound(host: Host, view: RoomView): Promise<void> {
  const machine = machineInSight(view);
  // A run of its own, so that the listener for resizing lasts no longer than the tutorial.
  await host.run(async (me) => {
    // After the turn of a phone, it may stand beside the screen.
    me.on(view.area.game.resized, () => lookAtPoint(view, () => middleOf(view.machines.find(machine)!)));
    await tutorial(me, 'social-lift', 'Remote', [
      { text: words(me, 'socialLift_info_1'), highlight: [machine], finger: machine },
      { text: [2, 3].map((i) => words(me, `socialLift_info_${i}`)).join('\n'), highlight: ['progressHolder'] },
    ]);
  });
}

/** On a lying screen, the upper bar covers those in the corner. */
function machineInSight({ area, machines }: RoomView): string {
  const seen = area.bounds();
  const isInSight = (id: string) => {
    const box = machines.find(id)?.bounds();
    return box && box.y > seen.y && box.x > seen.x && box.x + box.width < seen.x + seen.width;
  };
  const all = seats.map((_, i) => `machine${i}`);
  // If no machine is fully clear of the upper and side edges, the first one is taken, so the
  // tutorial has something to point at.
  return all.find(isInSight) ?? all[0]!;
}

const showInfo = (host: Host) =>
  host.show(GenericPopup, {
    title: words(host, 'socialLift_info_title'),
    lines: [1, 2, 3].map((i) => words(host, `socialLift_info_${i}`)),
    buttons: [words(host, 'popups_btnName_Ok')],
  });

interface Visit {
  readonly room: SocialLiftService;
  readonly launchSource: LaunchSource;
  readonly lift: LiftAnimationType;
}

/** Shows the room until the player has chosen how to go on. */
export async function showRoom(host: Host, visit: Visit): Promise<UserChoice> {
  // Without a living place to show it in, nothing is opened and UNKNOWN is the answer. A popup
  // that ends without a choice counts as closing the room.
  if (!placeOf(host)?.isAlive) {
    log.error('ViewContext can not show SocialLiftRoomPopup.');
    return 'UNKNOWN';
  }
  return (await host.show(Room, visit)) ?? 'CLOSE_SOCIAL_LIFT';
}
