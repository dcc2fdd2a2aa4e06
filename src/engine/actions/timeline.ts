import type { Ease } from '../../runtime/steps.ts';
import type { ImageHitTester } from '../input/hit-tester.ts';
import type { SceneNode } from '../nodes/node.ts';

/** What was made from one scene file, by the places in that file. */
export interface Scene {
  readonly nodes: readonly SceneNode[];
  readonly hitTesters: ImageHitTester[];
}

/** What a timeline acts on. */
export interface Playing {
  readonly scene: Scene;
  /** Plays something without end beside it. Nobody waits for that. */
  loop(endless: Timeline): void;
}

/**
 * An action of a scene file. It belongs to no node yet: all scenes of the file play the same one. How things stand
 * depends only on the time, which may jump ahead and, under a curve that swings, go back.
 */
export interface Timeline {
  /** Milliseconds. What is endless counts as nothing. */
  readonly duration: number;
  /** How many actions one frame can run at most. */
  readonly work: number;
  /** Its playhead says when it is over, and `duration` is only what was expected. Its time can't go back. */
  readonly isOpenEnded?: boolean;
  /** Changes nothing before the first `seek`. */
  start(playing: Playing): Playhead;
}

/** One run of a timeline. */
export interface Playhead {
  /** Milliseconds since its begin; below 0 it has not begun after all, and `Infinity` is a skip. */
  seek(ms: number): void;
  /** It is cut short: makes the calls that must not be left out. */
  interrupt?(): void;
  /** Of one that is open-ended. */
  isOver?(): boolean;
}

export const isOver = ({ duration }: Timeline, head: Playhead, ms: number): boolean =>
  head.isOver ? ms === Infinity || head.isOver() : ms >= duration;
const isOpenEnded = (part: Timeline) => part.isOpenEnded;

const still: Playhead = { seek() {} };
export const empty = (duration: number): Timeline => ({ duration, work: 1, start: () => still });

const sum = (parts: readonly Timeline[], key: 'duration' | 'work') => parts.reduce((total, part) => total + part[key], 0);

export function sequence(parts: readonly Timeline[]): Timeline {
  if (parts.length < 2) return parts[0] ?? empty(0);
  if (parts.some(isOpenEnded)) return inTurn(parts, parts.length, sum(parts, 'duration'));
  let end = 0;
  const starts = parts.map(({ duration }) => (end += duration) - duration);
  return {
    duration: end,
    work: sum(parts, 'work'),
    start(playing) {
      const heads: Playhead[] = [];
      const head = (i: number) => (heads[i] ??= parts[i]!.start(playing));
      let now = 0;
      return {
        seek(ms) {
          for (; now > 0 && ms < starts[now]!; now--) head(now).seek(-1);
          head(now).seek(ms - starts[now]!);
          while (now < parts.length - 1 && ms >= starts[now + 1]!) head(++now).seek(ms - starts[now]!);
        },
        interrupt() {
          for (let i = now; i < parts.length; i++) head(i).interrupt?.();
        },
      };
    },
  };
}

/** So many turns through parts of which some are open-ended: each begins when the one before it is over, and before `until`. */
function inTurn(parts: readonly Timeline[], turns: number, duration: number, until = Infinity): Timeline {
  return {
    duration,
    work: 2 * sum(parts, 'work'),
    isOpenEnded: true,
    start(playing) {
      let [turn, begin] = [0, 0];
      let head = parts[0]!.start(playing);
      return {
        seek(ms) {
          for (const last = Math.min(turns, turn + parts.length + 1); turn < last;) {
            const part = parts[turn % parts.length]!;
            const time = ms === Infinity ? ms : ms - begin;
            head.seek(time);
            if (!isOver(part, head, time)) return;
            begin = part.isOpenEnded ? ms : begin + part.duration;
            turn = ms < Infinity && begin >= until ? turns : turn + 1;
            if (turn < turns) head = parts[turn % parts.length]!.start(playing);
          }
        },
        isOver: () => turn === turns,
        interrupt() {
          if (turn < turns) head.interrupt?.();
          for (const part of parts.slice(turn + 1)) part.start(playing).interrupt?.();
        },
      };
    },
  };
}

/** Side by side, until the last one is over. */
function together(parts: readonly Timeline[]): Timeline {
  return {
    duration: Math.max(...parts.map(({ duration }) => duration)),
    work: sum(parts, 'work'),
    isOpenEnded: true,
    start(playing) {
      let running = parts.map((part) => ({ part, head: part.start(playing) }));
      return {
        seek: (ms) => void (running = running.filter(({ part, head }) => (head.seek(ms), !isOver(part, head, ms)))),
        isOver: () => running.length === 0,
        interrupt: () => running.forEach(({ head }) => head.interrupt?.()),
      };
    },
  };
}

export function parallel(parts: readonly Timeline[]): Timeline {
  if (parts.length < 2) return parts[0] ?? empty(0);
  if (parts.some(isOpenEnded)) return together(parts);
  return {
    duration: parts.reduce((most, { duration }) => Math.max(most, duration), 0),
    work: sum(parts, 'work'),
    start(playing) {
      const heads = parts.map((part) => part.start(playing));
      let before = -1;
      return {
        seek(ms) {
          // One that is over writes no more: another may move the same property by now.
          for (let i = 0; i < heads.length; i++) if (Math.min(before, ms) < parts[i]!.duration) heads[i]!.seek(ms);
          before = ms;
        },
        interrupt: () => heads.forEach((head) => head.interrupt?.()),
      };
    },
  };
}

/** Actions that a frame runs for the rounds of a loop that it jumps over. The other rounds are left out. */
const catchUp = 1000;

/** `wanted` may be `Infinity`; rounds that take no time then come one in each frame. None begins at `until` or later. */
export function repeat(wanted: number, round: Timeline, until = Infinity): Timeline {
  const { duration } = round;
  if (round.isOpenEnded) return inTurn([round], wanted, duration && wanted * duration, until);
  const times = duration > 0 ? Math.min(wanted, Math.max(1, Math.ceil(until / duration - 1e-6))) : wanted;
  const isEndless = times === Infinity;
  const mostPassed = duration > 0 ? Math.floor(catchUp / round.work) : times;
  return {
    duration: duration && times * duration,
    work: round.work * (duration > 0 || !isEndless ? Math.min(times, mostPassed + 2) : 2),
    start(playing) {
      let head = round.start(playing);
      let now = 0;
      let seeks = 0;
      return {
        seek(ms) {
          const due = ms < 0 ? 0 : Math.min(times - 1, duration > 0 ? Math.floor(ms / duration) : isEndless ? seeks++ : Infinity);
          for (let passed = 0; now < due; passed++) {
            head.seek(ms - now * duration);
            head = round.start(playing);
            now = passed < mostPassed ? now + 1 : due;
          }
          now = due;
          head.seek(ms - now * duration);
        },
        interrupt: () => head.interrupt?.(),
      };
    },
  };
}

/** Over at once for those who wait; the rounds go on beside them. */
export function endless(round: Timeline): Timeline {
  const rounds = repeat(Infinity, round);
  return {
    duration: 0,
    work: rounds.work,
    start(playing) {
      let hasBegun = false;
      return {
        seek(ms) {
          if (hasBegun || ms < 0) return;
          hasBegun = true;
          playing.loop(rounds);
        },
      };
    },
  };
}

/** The same timeline under another clock. */
const retimed = (inner: Timeline, duration: number, time: (ms: number) => number): Timeline => ({
  duration,
  work: inner.work,
  start(playing) {
    const head = inner.start(playing);
    return { seek: (ms) => head.seek(time(ms)), interrupt: () => head.interrupt?.() };
  },
});

/** Repeats for exactly that long: the last round is cut off, or waited for. */
export const timed = (duration: number, times: number, round: Timeline): Timeline =>
  retimed(repeat(times, round, duration), duration, (ms) => Math.min(ms, duration));

/** As if time itself began slowly, ran out, or swung. */
export function eased(ease: Ease, inner: Timeline): Timeline {
  const { duration } = inner;
  return retimed(inner, duration, (ms) => (ms < 0 || ms >= duration ? ms : Math.max(0, ease(ms / duration) * duration)));
}
