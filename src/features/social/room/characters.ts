/** Everybody on the floor: they come and go, walk where the server says, and sit down at machines. */

import type { SceneNode } from '../../../engine/nodes/node.ts';
import { busy } from '../../../framework/popups/busy.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { rows } from '../../../framework/views/rows.ts';
import { build, button, closes, holder, picture, sceneView } from '../../../framework/views/view.ts';
import { optionalAsset } from '../../../runtime/assets/dynamic-assets.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { range } from '../../../runtime/numbers.ts';
import { Random } from '../../../runtime/random.ts';
import { after, Signal } from '../../../runtime/signal.ts';
import { type CellPosition, EMPTY, getCellContent, getPath, isSameCell } from './model/floor.ts';
import { characterCount, type CharacterType } from './model/records.ts';
import type { CharacterModel } from './model/room.ts';
import { buildPerson, CharacterPresenter, type CharacterState, spotOn } from './people/character.ts';
import type { SocialLiftService } from './service.ts';

const log = logger('SocialLiftCharactersController', Category.FEATURE);

/**
 * Each button closes the popup with its number as text, '1' to '6', which `showSelectionScreen`
 * turns back into a number. The cast spells out six keys by hand, so it has to be changed together
 * with `characterCount`.
 */
const buttons = Object.fromEntries(
  range(characterCount).map((i) => [`choose${i + 1}`, closes(`characterBtn${i + 1}`, String(i + 1))]),
) as Record<`choose${1 | 2 | 3 | 4 | 5 | 6}`, ReturnType<typeof closes<string>>>;
const holders = Object.fromEntries(range(characterCount).map((i) => [`person${i + 1}`, holder(`character${i + 1}`)])) as Record<
  `person${1 | 2 | 3 | 4 | 5 | 6}`,
  ReturnType<typeof holder>
>;
/** The player chooses who they are in the rooms. */
const CharacterSelection = popup(
  'SocialLiftModule/FloorFeature/SelectionCharacter/scene.object',
  { ...buttons, ...holders },
  async (view, _: CharacterType, host) => {
    // The figures are built side by side. `as 1` only satisfies the type of the key; the value
    // still runs through all of them.
    await Promise.all(range(characterCount).map((i) => buildPerson(host, view[`person${(i + 1) as 1}`], i + 1)));
  },
);

const Emojis = sceneView('SocialLiftModule/FloorFeature/game/sceneEmojis.object', { row: holder('emojiRow') });
const Emoji = sceneView('SocialLiftModule/FloorFeature/game/sceneEmoji.object', {
  send: button('emojiBtn'),
  picture: picture('emojiPicture', 'fit'),
});

/** What the characters need of the floor that they stand on. */
interface CellMap {
  /**
   * The figures stand in here, and so does the row of emojis.
   */
  readonly people: SceneNode;
  /** In front of them. */
  readonly names: SceneNode;
  /**
   * Heard for two reasons: it sends the player walking, and it closes an open row of emojis.
   */
  readonly cellClicked: Signal<CellPosition>;
  /** Marks where the player is heading. */
  showTapingPointer(cell: CellPosition): void;
  /** A line that rises from a cell. */
  showText(cell: CellPosition, key: string): void;
}

/**
 * Keeps one figure on the floor for each user in the room model. News from the service mostly ends
 * in `moveOrAddCharacter`, which builds a missing figure and then walks it to where the model
 * says. A user is in `#coming` while their pictures load and in `characters` once the figure
 * stands. Loading takes time, so the code reads the model again after a wait instead of relying on
 * what it was handed. Each figure lives on a child host, and ending that host is how it is taken
 * away.
 */
export class SocialLiftCharactersController {
  /**
   * Passed on only for users who are still in the room model.
   */
  readonly characterStateChanged = new Signal<{ readonly userId: string; readonly from: CharacterState; readonly to: CharacterState }>();
  /**
   * Finished figures only, by user id; somebody who is still loading is not found here.
   */
  readonly characters = new Map<string, CharacterPresenter>();
  /** Those whose pictures are on their way. Whatever is told of them meanwhile waits for these. */
  readonly #coming = new Map<string, Promise<void>>();
  readonly #random = new Random();
  /**
   * True while the popup for choosing is open or its choice is being saved, so that a second one
   * cannot open on top.
   */
  #isSelecting = false;

  constructor(
    private readonly host: Host,
    private readonly room: SocialLiftService,
    private readonly map: CellMap,
  ) {}

  addUserEventListeners(): void {
    const { host, room, map } = this;
    host.on(map.cellClicked, (cell) => this.#onCellClicked(cell));
    host.on(room.userPositionHasChanged, (model) => this.moveOrAddCharacter(model));
    host.on(room.userPositionIsOccupied, (cell) => this.#onOccupied(cell));
    host.on(room.userLeft, ({ userId }) => this.removeCharacter(userId));
    host.on(room.userProfileUpdated, (userId) => this.#onUserProfileUpdated(userId));
    host.on(room.bigMegaWinOccurred, ({ userId }) => this.#onBigMegaWinOccurred(userId));
    // A user without a figure is skipped; the level is read from the model when the figure is
    // built.
    host.on(room.onFireLevelHasChanged, (userId) =>
      this.characters.get(userId)?.showFire(room.roomModel.userWith(userId)?.onFireLevel ?? 0),
    );
    // With `||`, a period of 0 in the message also takes the room's default, which `??` would not
    // do.
    host.on(room.emojiShown, ({ UserId, Url, DisplayPeriodMs }) =>
      this.characters.get(UserId)?.showBubble(Url, DisplayPeriodMs || (room.emojis?.displayPeriodMs ?? 0)),
    );
  }

  /** All who are there already are seen at once. */
  async restoreExistUsers(): Promise<void> {
    const { users } = this.room.roomModel;
    // Done before the wait, because a move that is told during it goes through
    // `moveOrAddCharacter`, which asks whether the user is new.
    for (const userId of users.keys()) this.room.roomModel.markAsKnown(userId);
    await Promise.all([...users.values()].map((model) => this.#addCharacterIfNeed(model)));
    // Figures are built with an alpha of 0, so showing them after all have loaded keeps them from
    // popping up one by one.
    for (const character of this.characters.values()) character.setVisibility(true);
    await this.getUpFromMachineIfNeed();
  }

  /**
   * Makes sure that one user is loaded only once at a time: a second caller waits for the load
   * that is already running.
   */
  async #addCharacterIfNeed(model: CharacterModel): Promise<void> {
    const { userId } = model;
    if (this.characters.has(userId)) return log.warn(`Social lift room add character ${userId} : user already exists in the user list`);
    // `finally` clears the entry after success and failure alike, so a later call can try again.
    // It runs after the current code at the earliest, so the entry is always set before it is
    // deleted.
    const coming = this.#coming.get(userId) ?? this.#addCharacter(model).finally(() => this.#coming.delete(userId));
    this.#coming.set(userId, coming);
    await coming;
  }

  /**
   * Builds the figure and enters it into `characters`. It can also end without one: when the user
   * has left, when the own player has not chosen a character, or when building fails.
   */
  async #addCharacter(model: CharacterModel): Promise<void> {
    const { userId, characterType } = model;
    if (model.isOwnCharacter && characterType === 0) return;
    // Whatever belongs to this figure hangs on its own host, so it can be ended without touching
    // the others.
    const me = this.host.child();
    try {
      const spot = me.own(spotOn(this.map.people));
      spot.alpha = 0;
      const view = await buildPerson(me, spot, characterType);
      // While their pictures came, they may have gone, or have chosen to be somebody else.
      const now = this.room.roomModel.userWith(userId);
      // Somebody who has left has no model and ends here as well. If the type went from 2 to 3
      // during the load, the unfinished figure is dropped and the work starts again with 3, still
      // within the same entry of `#coming`, so that callers wait for the final one.
      if (now?.characterType !== characterType) {
        me.end();
        return now && (await this.#addCharacter(now));
      }
      // Takes `now` and not `model`, whose position may be out of date after the wait.
      const character = new CharacterPresenter(me, spot, view, now, this.#random, this.map.names);
      this.characters.set(userId, character);
      character.showFire(now.onFireLevel);
      me.on(character.stateChanged, (change) => this.#onCharacterStateChanged(change));
      me.on(character.ownCharacterBubbleClick, () => this.#chooseEmoji(character));
    } catch (error) {
      // If the whole floor is closing, the error goes on to the caller. Otherwise it is logged and
      // ends here, so that one broken figure does not keep `restoreExistUsers` from showing the
      // rest.
      if (this.host.ended) throw error;
      me.end();
      log.error(`Social lift room add character ${userId} : character presenter weren't created`, error);
    }
  }

  /**
   * Brings the figure of a user in line with the model, whether it exists yet or not. The own
   * player without a character gets the popup for choosing instead.
   */
  async moveOrAddCharacter(model: CharacterModel): Promise<void> {
    const { userId, characterType, isOwnCharacter, isNewCharacter } = model;
    if (isOwnCharacter && characterType === 0 && !this.characters.has(userId)) return this.showSelectionScreen(characterType);
    const isHere = this.characters.has(userId);
    if (!isHere) await this.#addCharacterIfNeed(model);
    const character = this.characters.get(userId);
    // There may still be none, if the user left while loading or building failed.
    if (!character) return;
    character.setVisibility(true);
    // Only a figure that was missing when this call began, of a user who is new to the room, plays
    // its entrance.
    if (!isHere && isNewCharacter) character.view.person.state = 'comes';
    this.room.roomModel.markAsKnown(userId);
    // The position is read again, since newer news may have come during the wait. The given model
    // serves only if the user is no longer found.
    this.#startMovingCharacter(this.room.roomModel.userWith(userId) ?? model, character);
  }

  /**
   * Plans from the cell to which the figure is already heading, not from where it is drawn, so a
   * new order joins on to a walk in progress.
   */
  #startMovingCharacter({ position: target, isOwnCharacter }: CharacterModel, character: CharacterPresenter): void {
    const start = character.currentTargetCell;
    const path = getPath(start, target);
    if (path.length === 0) return;
    const write = ({ rowId, columnId }: CellPosition) => `(${rowId},${columnId})`;
    log.debug(`Current position ${write(start)}, target position ${write(target)} found path = ${path.map(write).join('')}`);
    const isFromSeat = getCellContent(start).contentType === 'SLOT_MACHINE';
    // The marker is for the player's own walks across the hall; getting up from a seat was not a
    // tap on that cell.
    if (getCellContent(target).contentType === 'HALL' && isOwnCharacter && !isFromSeat) this.map.showTapingPointer(target);
    // Started and not awaited, so that callers do not wait for the walk to end.
    this.host.start(() => character.updateNewPath(path));
  }

  /**
   * Does nothing unless the own player sits at a machine.
   */
  async getUpFromMachineIfNeed(): Promise<void> {
    const { roomModel, own } = this.room;
    if (!own || getCellContent(own.position).contentType !== 'SLOT_MACHINE') return;
    // `EMPTY` is compared by identity, so it counts as "nothing free" only if the model returns
    // that very constant.
    const free = roomModel.getNearestRandomFreePosition(own.position, true);
    if (free !== EMPTY) await this.room.changeCurrentUserPosition(free, this.host);
    else log.warn('RequestMovingOwnCharacterFromMachineToNearestFreePosition. Free position is not found.');
  }

  async removeCharacter(userId: string, isAnimated = true): Promise<void> {
    const character = this.characters.get(userId);
    if (!character) return log.info(`Social lift room remove character : user ${userId} not exists in the user list`);
    // Removed from the map before the animation, so that news of the same user meanwhile builds a
    // new figure and does not move the one that is leaving.
    this.characters.delete(userId);
    if (isAnimated) await character.showDisappearanceAnimation();
    character.host.end();
  }

  /**
   * A changed character means a new figure: the old one goes without its animation and
   * `moveOrAddCharacter` builds the next. Without a figure the comparison is against undefined, so
   * the user is added.
   */
  async #onUserProfileUpdated(userId: string): Promise<void> {
    const model = this.room.roomModel.userWith(userId);
    const character = this.characters.get(userId);
    if (!model || character?.characterType === model.characterType) return;
    if (character) await this.removeCharacter(userId, false);
    await this.moveOrAddCharacter(model);
  }

  #onCharacterStateChanged(change: { readonly userId: string; readonly from: CharacterState; readonly to: CharacterState }): void {
    const { userId, from, to } = change;
    if (!this.room.roomModel.isUserExistInRoom(userId))
      return log.warn(`Social lift. OnCharacterStateChanged from ${from} to ${to}. But user ${userId} hasn't found in the room.`);
    const character = this.characters.get(userId);
    // The direction is written into the model before the signal goes out, so that listeners
    // already find it there.
    if (to === 'STANDING' && character) this.room.roomModel.turnTo(userId, character.direction);
    this.characterStateChanged.emit(change);
  }

  async #onBigMegaWinOccurred(userId: string): Promise<void> {
    const character = this.characters.get(userId);
    if (!character) return log.warn(`Could not show bigMegaWin of user: ${userId}, there are no character with this id`);
    if (character.state !== 'PLAYING_MACHINE' && character.state !== 'STANDING') return; // they are on their way already
    await character.showWinAnimation();
    character.showMachineSpinAnimation();
  }

  /**
   * A tap on the player's own cell or on no known cell does nothing. A player who has not chosen a
   * character has to do so before walking, and the tapped cell is then forgotten.
   */
  async #onCellClicked(cell: CellPosition): Promise<void> {
    const { own } = this.room;
    const { contentType } = getCellContent(cell);
    if (contentType === 'UNKNOWN' || (own && isSameCell(own.position, cell))) return;
    if (own?.characterType === 0) return this.showSelectionScreen(0);
    await this.room.changeCurrentUserPosition(cell, this.host);
  }

  /** A seat has one owner; in the hall the cell beside it does as well. */
  async #onOccupied(cell: CellPosition): Promise<void> {
    if (getCellContent(cell).contentType === 'SLOT_MACHINE') return this.map.showText(cell, 'socialLift_taken');
    const free = this.room.roomModel.getNearestRandomFreePosition(cell, false);
    if (free !== EMPTY) await this.room.changeCurrentUserPosition(free, this.host);
  }

  async showSelectionScreen(characterType: CharacterType): Promise<void> {
    const { own } = this.room;
    // Somebody seated at a machine cannot change their character, but type 0 gets through, as that
    // player has none yet.
    if (this.#isSelecting || (own && characterType !== 0 && getCellContent(own.position).contentType === 'SLOT_MACHINE')) return;
    this.#isSelecting = true;
    try {
      const chosen = await this.host.show(CharacterSelection, characterType);
      // The popup answers with text, so '3' is sent as 3. Closing it without a choice sends
      // nothing.
      if (chosen) await busy(this.host, () => this.room.changeCharacter(Number(chosen)));
    } finally {
      // Also runs when saving fails; otherwise the popup could not be opened again.
      this.#isSelecting = false;
    }
  }

  /** A row of small pictures over the player's head, until they touch one of them or something else. */
  async #chooseEmoji({ spot }: CharacterPresenter): Promise<void> {
    const { emojis } = this.room;
    if (!emojis) return;
    // The row and its listeners live on a host of their own that lasts as long as this function,
    // whichever way the choice ends.
    await this.host.run(async (me) => {
      const above = me.own(spotOn(this.map.people));
      // Placed once, 60 above the figure: with the figure at y 400 the row is at 340. It does not
      // follow if the figure walks on.
      Object.assign(above, { x: spot.x, y: spot.y - 60, order: 5000 });
      const { row } = await build(me, Emojis, above);
      const shown = rows(me, row, Emoji, async (cell, { id }: { id: string }, one) => {
        const asset = await optionalAsset(one, id);
        // Uses the first image of the emoji's own asset. If there is none, the id picks a built-in
        // picture, so `heart` gives `SocialLiftModule/emoji-heart`.
        cell.picture.picture = asset?.media(asset.namesOf('IMAGE')[0] ?? '') ?? `SocialLiftModule/emoji-${id}`;
      });
      shown.show(emojis.availableEmojiAssetsId.map((id) => ({ id })));
      // Whichever comes first ends the wait: a touched emoji, a tap on a cell, or eight seconds. A
      // tap on a cell is also heard by `#onCellClicked`, so it can close the row and start a walk
      // at once.
      const [what, item] = await me.choice({ tapped: shown.tapped, elsewhere: this.map.cellClicked, late: after(8000) });
      if (what === 'tapped') await this.room.showEmoji(item[1].id);
    });
  }
}
