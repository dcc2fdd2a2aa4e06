/** One person on the floor: how they walk, sit down, play and get up. */

import { Game } from '../../../../engine/game/game.ts';
import { layOut } from '../../../../engine/layout/layout.ts';
import { SceneNode } from '../../../../engine/nodes/node.ts';
import { colorOf, type Vector2D } from '../../../../engine/nodes/values.ts';
import { setTrimmedText } from '../../../../framework/views/nodes.ts';
import { button, build, holder, label, picture, sceneView, states, type View } from '../../../../framework/views/view.ts';
import type { Host } from '../../../../runtime/host.ts';
import { Category, logger } from '../../../../runtime/log.ts';
import type { Random } from '../../../../runtime/random.ts';
import { Signal } from '../../../../runtime/signal.ts';
import { play } from '../../../../runtime/steps.ts';
import { latest } from '../../../../runtime/turns.ts';
import type { CellPosition } from '../model/floor.ts';
import { type CharacterDirection, directionOfStep } from '../model/geometry.ts';
import { characterCount } from '../model/records.ts';
import type { CharacterModel } from '../model/room.ts';
import { isSeat, personSize, placeIn } from '../plan.ts';

const log = logger('CharacterPresenter', Category.FEATURE);

export type CharacterState =
  | 'STANDING'
  | 'MOVING'
  | 'GET_UP_FROM_MACHINE'
  | 'SIT_DOWN_AT_MACHINE'
  | 'SITTING_BEHIND_MACHINE'
  | 'PLAYING_MACHINE';

/**
 *   STANDING ◀──▶ MOVING ──▶ SIT_DOWN_AT_MACHINE ──▶ SITTING_BEHIND_MACHINE ──▶ PLAYING_MACHINE
 *                    ▲                                        │                        │
 *                    └──────────── GET_UP_FROM_MACHINE ◀──────┴────────────────────────┘
 */
const transitions: Readonly<Record<CharacterState, readonly CharacterState[]>> = {
  STANDING: ['MOVING', 'SIT_DOWN_AT_MACHINE', 'PLAYING_MACHINE'],
  MOVING: ['STANDING', 'SIT_DOWN_AT_MACHINE'],
  SIT_DOWN_AT_MACHINE: ['SITTING_BEHIND_MACHINE'],
  SITTING_BEHIND_MACHINE: ['PLAYING_MACHINE', 'GET_UP_FROM_MACHINE'],
  PLAYING_MACHINE: ['GET_UP_FROM_MACHINE'],
  GET_UP_FROM_MACHINE: ['MOVING', 'STANDING'],
};

/** Milliseconds for one cell. */
const stepMs = 270;
/** So that not all of them press their buttons at the same moment. */
const MAX_PLAYING_ANIMATION_START_DELAY_MS = 1800;

const personParts = {
  person: holder('person'),
  doll: holder('doll'),
  pose: states('pose', 'front', 'back', 'stand', 'walk', 'sitDown', 'play', 'cheer', 'getUp', 'wave'),
  name: label('nameTxt'),
  fire: holder('fire'),
  bubble: holder('bubble'),
  bubblePicture: picture('bubblePicture', 'fit'),
  bubbleButton: button('bubbleBtn'),
};
type PersonView = View<typeof personParts>;
/**
 * Scene names count from 1 and the array from 0, so index 0 holds `scenePerson1`.
 */
const scenes = Array.from({ length: characterCount }, (_, i) => sceneView(`SocialLiftCharacters/scenePerson${i + 1}.object`, personParts));

/** Somebody of this type, standing; those who have not chosen yet look like the first. */
export async function buildPerson(host: Host, into: SceneNode, characterType: number, isMirrored = false): Promise<PersonView> {
  // Types 0 and 1 both give index 0, type 3 gives index 2. The type must not exceed
  // `characterCount`.
  const view = await build(host, scenes[Math.max(0, characterType - 1)]!, into);
  // Side and pose are set through the same `state`, one after the other, with the pose last.
  view.pose.state = 'front';
  view.pose.state = 'stand';
  // The art looks to the right, so -1 turns it to the left.
  view.doll.scaleX = isMirrored ? -1 : 1;
  return view;
}

/** A place on the floor for somebody to stand in. */
export function spotOn(floor: SceneNode): SceneNode {
  // With the pivot in the middle of the lower edge, x and y of the spot are where the feet are.
  const spot = Object.assign(new SceneNode(floor.game), { pivotX: 0.5, pivotY: 1 });
  spot.layout = { contentResized: () => layOut(spot) }; // it stands where it walks to, and lays out only what is in it
  spot.place(0, 0, ...personSize);
  floor.add(spot);
  return spot;
}

/** Who sits has the machine before them: beyond their column or beyond their row. */
const seatDirection = ({ rowId }: CellPosition): CharacterDirection => (rowId === 1 ? 'NORTH_EAST' : 'NORTH_WEST');

/**
 * A path comes in through `updateNewPath`, `#walk` takes it cell by cell, and `#finishMoving`
 * makes them stand or sit down, depending on the last cell. These phases are entered through
 * `tryChangeState`, and a refused change ends the attempt. Person and name hang in two different
 * layers, so whatever moves or hides one must do the same to the other.
 */
export class CharacterPresenter {
  /**
   * Apart from the constructor, the class changes this only through `tryChangeState`, which keeps
   * to the table and tells the listeners.
   */
  state: CharacterState = 'STANDING';
  readonly stateChanged = new Signal<{ readonly userId: string; readonly from: CharacterState; readonly to: CharacterState }>();
  readonly ownCharacterBubbleClick = new Signal();
  /**
   * The cell they are on or, during a step, the one they are heading for; not the end of the path.
   */
  currentTargetCell: CellPosition;
  direction: CharacterDirection;
  /** A picture above their head, for some time. A new one takes its place, and has its own time. */
  readonly showBubble: (url: string, ms: number) => Promise<void>;
  /**
   * The cells after the current step. It is replaced as a whole, and `#walk` reads it afresh
   * before each step, which is how a new path takes effect on the way.
   */
  #path: readonly CellPosition[] = [];
  /** Names stand before all people and things, or half of them could not be read. */
  readonly #nameSpot: SceneNode;

  constructor(
    readonly host: Host,
    /** Their feet; the view stands in it. */
    readonly spot: SceneNode,
    readonly view: PersonView,
    readonly model: CharacterModel,
    random: Random,
    names: SceneNode,
  ) {
    this.#nameSpot = host.own(spotOn(names));
    // Without this, the name of a person whose spot is already transparent would show by itself.
    this.#nameSpot.alpha = spot.alpha;
    this.#nameSpot.add(view.name);
    this.currentTargetCell = model.position;
    this.direction = model.direction;
    setTrimmedText(view.name, model.userName);
    view.bubbleButton.visible = model.isOwnCharacter;
    if (model.isOwnCharacter) view.name.color = colorOf('#ffe46a');
    host.on(view.bubbleButton.tapped, () => this.ownCharacterBubbleClick.emit());
    // Each call gets a `me` of its own from `latest`, and a newer call ends the older one, so the
    // old delay can't hide the new picture.
    this.showBubble = latest(host, (me, url: string, ms: number) => this.#bubble(me, url, ms));
    this.#stand(model.position);
    if (!isSeat(model.position)) {
      this.#face(model.direction, 'stand');
      return;
    }
    // Set directly, without `stateChanged`: somebody who is already on a seat skips walking and
    // sitting down, and nobody can be listening yet.
    this.state = 'PLAYING_MACHINE';
    this.#face(seatDirection(model.position), 'sitDown');
    host.start(async (me) => {
      await me.delay(model.isOwnCharacter ? 0 : random.next(MAX_PLAYING_ANIMATION_START_DELAY_MS));
      // They may have got up during the delay; without the check a walking person would start to
      // press buttons.
      if (this.state === 'PLAYING_MACHINE') this.#face(this.direction, 'play');
    });
  }

  get characterType(): number {
    return this.model.characterType;
  }
  setVisibility(isVisible: boolean): void {
    this.spot.alpha = this.#nameSpot.alpha = isVisible ? 1 : 0;
  }

  /**
   * Returns false and emits nothing if the table has no such step. PLAYING_MACHINE to MOVING is
   * refused, for instance, so whoever plays must get up first.
   */
  tryChangeState(to: CharacterState): boolean {
    const from = this.state;
    if (!transitions[from].includes(to)) return false;
    // Set before the signal, so that listeners who read `state` find the new one.
    this.state = to;
    this.stateChanged.emit({ userId: this.model.userId, from, to });
    return true;
  }

  /** Somebody on their way takes the new one from the next cell on. */
  async updateNewPath(path: readonly CellPosition[]): Promise<void> {
    this.#path = path;
    // Storing the path is enough here, as a run that is under way picks it up: while moving,
    // before the next step; while getting up, when `#walk` begins; while sitting down, at the end
    // of `#walk`. A second run beside it would move the same spot twice.
    if (this.state === 'MOVING' || this.state === 'GET_UP_FROM_MACHINE' || this.state === 'SIT_DOWN_AT_MACHINE') return;
    log.debug('UpdateNewPath StartMoving.');
    // The table has no way from a seat straight to MOVING.
    if (isSeat(this.currentTargetCell)) await this.showGetUpFromMachineAnimation();
    await this.#walk();
  }

  async #walk(): Promise<void> {
    if (!this.tryChangeState('MOVING')) return;
    while (this.#path.length > 0) {
      const [next, ...rest] = this.#path as [CellPosition, ...CellPosition[]];
      this.#path = rest;
      await this.#step(next);
    }
    await this.#finishMoving();
    // By now they are in PLAYING_MACHINE, so this call makes them get up again.
    if (this.#path.length > 0) await this.updateNewPath(this.#path); // it came while they sat down
  }

  #step(next: CellPosition): Promise<void> {
    const { spot } = this;
    const from = { x: spot.x, y: spot.y };
    const to = placeIn(next);
    // Must come before `currentTargetCell` changes, since the direction is that from the old cell
    // to the next.
    this.#face(directionOfStep(this.currentTargetCell, next), 'walk');
    this.currentTargetCell = next;
    spot.order = Math.round(Math.max(from.y, to.y)); // at once, so that nobody changes places twice
    // A step of more than 100 across or 50 up or down counts as long and takes 270 × 1.42, about
    // 383 ms, instead of 270.
    const ms = stepMs * (Math.abs(to.x - from.x) > 100 || Math.abs(to.y - from.y) > 50 ? 1.42 : 1);
    let passed = 0;
    return this.host.wait(
      new Promise<void>((done) =>
        spot.animate((frame) => {
          // Capped, so that the last frame ends exactly on the target: 260 ms and a frame of 16
          // give 270, not 276.
          passed = Math.min(passed + frame, ms);
          this.#place({ x: from.x + ((to.x - from.x) * passed) / ms, y: from.y + ((to.y - from.y) * passed) / ms });
          // False keeps the animation going; true, after `done`, ends it.
          if (passed < ms) return false;
          done();
          return true;
        }),
      ),
    );
  }

  async #finishMoving(): Promise<void> {
    log.debug(`CharacterPresenter ShowStandingAnimation characterDirection = ${this.direction}.`);
    if (!isSeat(this.currentTargetCell)) {
      this.#face(this.direction, 'stand');
      this.tryChangeState('STANDING');
      return;
    }
    await this.showSitDownAtMachineAnimation();
    // SITTING_BEHIND_MACHINE is only passed through here, as the spin animation moves on to
    // PLAYING_MACHINE at once.
    if (this.tryChangeState('SITTING_BEHIND_MACHINE')) this.showMachineSpinAnimation();
  }

  /**
   * In any state other than the two at the machine this just sets the standing pose.
   */
  showMachineSpinAnimation(): void {
    if (this.state === 'SITTING_BEHIND_MACHINE') this.tryChangeState('PLAYING_MACHINE');
    this.view.pose.state = this.state === 'PLAYING_MACHINE' ? 'play' : 'stand';
  }

  async showSitDownAtMachineAnimation(): Promise<void> {
    if (!this.tryChangeState('SIT_DOWN_AT_MACHINE')) return;
    // Turns them to the machine before the animation starts.
    this.#face(seatDirection(this.currentTargetCell), 'stand');
    await this.#withSound('SocialLiftCharacters/sit', 'sitDown');
  }
  /**
   * Does nothing unless they sit or play, the two states from which the table allows it.
   */
  async showGetUpFromMachineAnimation(): Promise<void> {
    if (!this.tryChangeState('GET_UP_FROM_MACHINE')) return;
    await this.#withSound('SocialLiftCharacters/rise', 'getUp');
  }
  /** Thirty people who sit down would drown the music, so the others are heard from afar. */
  async #withSound(name: string, pose: 'sitDown' | 'getUp'): Promise<void> {
    const sound = this.host.get(Game).sounds.play(name, { volume: this.model.isOwnCharacter ? 1 : 0.25 });
    await this.host.animate(play(this.view.pose, pose));
    // The sound must not outlast the movement.
    sound.stop();
  }

  /**
   * An arrow function in a field keeps its `this` when it is passed on as a callback.
   */
  showWinAnimation = (): Promise<void> => this.host.animate(play(this.view.pose, 'cheer'));
  showDisappearanceAnimation(): Promise<void> {
    // The name is not part of `person`, so the animation would leave it behind.
    this.#nameSpot.alpha = 0;
    return this.host.animate(play(this.view.person, 'disappears'));
  }

  async #bubble(host: Host, url: string, ms: number): Promise<void> {
    this.view.bubblePicture.picture = url;
    this.view.bubble.visible = true;
    // `visible` says once and for all whether this person has a button, `hidden` only covers it
    // for now. Kept apart, the reset below gives no button to other people.
    this.view.bubbleButton.hidden = true;
    this.view.bubble.state = 'pop';
    // Only somebody who stands waves; a walker or a player keeps their own pose.
    if (this.state === 'STANDING') this.view.pose.state = 'wave';
    await host.delay(ms);
    this.view.bubble.visible = false;
    this.view.bubbleButton.hidden = false;
    // Asked again, since they may have started to walk meanwhile, and `stand` would break off
    // their walking pose.
    if (this.state === 'STANDING') this.view.pose.state = 'stand';
  }
  showFire(level: number): void {
    this.view.fire.visible = level > 0;
    // Level 1 shows the fire at scale 1, level 3 at 1.4.
    this.view.fire.scale = 0.8 + level * 0.2;
  }

  #place({ x, y }: Vector2D): void {
    this.spot.x = this.#nameSpot.x = x;
    this.spot.y = this.#nameSpot.y = y;
  }
  /**
   * Puts them there without a walk. The drawing order follows y, as it does in `#step`.
   */
  #stand(cell: CellPosition): void {
    this.#place(placeIn(cell));
    this.spot.order = Math.round(this.spot.y);
  }
  #face(direction: CharacterDirection, pose: 'stand' | 'walk' | 'sitDown' | 'play'): void {
    const { pose: node, doll } = this.view;
    const side = direction.startsWith('NORTH') ? 'back' : 'front';
    this.direction = direction;
    doll.scaleX = direction.endsWith('WEST') ? -1 : 1;
    // The side is set only when it changes. As it goes through the same `state` as the pose, the
    // pose has to follow it.
    if (side !== this.#side) node.state = this.#side = side;
    // Somebody already walking isn't set to `walk` again, so the pose carries on from cell to
    // cell; after a change of side it is set anew.
    if (pose !== 'walk' || node.state !== 'walk') node.state = pose;
  }
  /**
   * Neither 'front' nor 'back', so that the first `#face` sets the side in any case.
   */
  #side = '';
}
