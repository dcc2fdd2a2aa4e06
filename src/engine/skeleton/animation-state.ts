import { type Animation, copyOf, type Pose, type Skeleton, type SkeletonData } from './skeleton.ts';

const emptyAnimation: Animation = { name: '', duration: 0, apply() {} };

/** An animation on a track. Times are seconds. */
export class TrackEntry {
  /** So long it takes to take over from the one before it. */
  mixDuration = 0;
  time = 0;
  /** When the one before it has played so long, it begins. With 0 or less it has taken over so much before that one's end. */
  delay = 0;
  next: TrackEntry | undefined;
  mixingFrom: TrackEntry | undefined;

  constructor(
    /** None once it has left its track. */
    public animation: Animation | undefined,
    readonly loop: boolean,
  ) {}

  /** It has played through once; the empty one when it has taken over. One that has left its track has nothing left to play. */
  get isComplete(): boolean {
    return !this.animation || this.time >= (this.animation === emptyAnimation ? this.mixDuration : this.animation.duration);
  }
}

/** Plays animations on tracks. What a higher track moves covers the lower ones. */
export class AnimationState {
  readonly #tracks = new Map<number, TrackEntry>();
  /** Whether the last `update` may have changed the pose. */
  isMoving = false;

  constructor(private readonly data: SkeletonData) {}

  /** At once, instead of what plays and waits there. */
  setAnimation(track: number, name: string, loop: boolean): TrackEntry {
    return this.#set(track, new TrackEntry(this.#find(name), loop));
  }
  /** Lets the track fade out. */
  setEmptyAnimation(track: number, mixDuration: number): TrackEntry {
    return this.#set(track, Object.assign(new TrackEntry(emptyAnimation, false), { mixDuration }));
  }
  /** After all that plays and waits there. */
  addAnimation(track: number, name: string, loop: boolean, delay: number): TrackEntry {
    return this.#add(track, Object.assign(new TrackEntry(this.#find(name), loop), { delay }));
  }
  addEmptyAnimation(track: number, mixDuration: number, delay: number): TrackEntry {
    return this.#add(track, Object.assign(new TrackEntry(emptyAnimation, false), { mixDuration, delay }));
  }

  #find(name: string): Animation {
    const { animations, name: skeleton } = this.data;
    const animation = animations.get(name);
    if (!animation) throw new Error(`The skeleton "${skeleton}" has no animation "${name}". It has: ${[...animations.keys()].join(', ')}.`);
    return animation;
  }

  #set(track: number, entry: TrackEntry): TrackEntry {
    const before = this.#tracks.get(track);
    for (let waiting = before?.next; waiting; waiting = waiting.next) waiting.animation = undefined;
    entry.mixingFrom = before;
    this.#tracks.set(track, entry);
    return entry;
  }

  #add(track: number, entry: TrackEntry): TrackEntry {
    let last = this.#tracks.get(track);
    if (!last) return this.#set(track, Object.assign(entry, { time: -Math.max(0, entry.delay) }));
    while (last.next) last = last.next;
    // A loop plays its round to the end.
    const round = last.loop ? last.animation!.duration : 0;
    if (entry.delay <= 0 && round > 0) entry.delay += (Math.floor(last.time / round) + 1) * round;
    return (last.next = entry);
  }

  update(seconds: number): void {
    this.isMoving = false;
    for (let [track, entry] of this.#tracks) {
      this.isMoving ||= entry.loop || !entry.isComplete || !!entry.mixingFrom || !!entry.next || entry.time === 0;
      for (let one: TrackEntry | undefined = entry; one; one = one.mixingFrom) one.time += seconds;
      for (let next; (next = entry.next); entry = next) {
        const start = next.delay > 0 ? next.delay : Math.max(0, entry.animation!.duration + next.delay - next.mixDuration);
        if (entry.time < start) break;
        Object.assign(next, { time: Math.min(seconds, entry.time - start), mixingFrom: entry });
        this.#tracks.set(track, next);
      }
      if (entry.time < entry.mixDuration) continue;
      for (let old = entry.mixingFrom; old; old = old.mixingFrom) old.animation = undefined;
      entry.mixingFrom = undefined;
    }
  }

  apply(skeleton: Skeleton): void {
    const tracks = [...this.#tracks].sort(([one], [other]) => one - other);
    skeleton.pose = tracks.reduce((below, [, entry]) => poseOf(entry, below), copyOf(this.data.setupPose));
  }
}

function poseOf({ animation, time, loop, mixDuration, mixingFrom }: TrackEntry, below: Pose): Pose {
  if (!animation || time < 0) return below;
  const pose = copyOf(below);
  animation.apply(pose, loop && animation.duration > 0 ? time % animation.duration : time);
  if (time >= mixDuration) return pose;
  const [from, part] = [mixingFrom ? poseOf(mixingFrom, below) : below, time / mixDuration];
  const numbers = from.numbers.map((number, i) => number + (pose.numbers[i]! - number) * part);
  return { numbers, attachments: part < 0.5 ? from.attachments : pose.attachments };
}
