/** Drops balls onto the boards beforehand, and writes down the ways that they take. */

import { clamp } from '../../runtime/numbers.ts';
import { Random } from '../../runtime/random.ts';
import { ballRadius, type BoardKind, boardPlans, floor, half, mouth, sockets, top } from './boards.stand-in.ts';
import type { PathsConfig } from './paths.ts';

const gravity = 230; // units a second, every second
const stepMs = 3;
const longestMs = 4200;
const nothing = -1;

interface Ball {
  x: number;
  y: number;
  speedX: number;
  speedY: number;
  time: number;
}
interface Met extends Ball {
  readonly pinId: number;
}
interface Fall {
  readonly bucketIndex: number;
  readonly points: readonly Met[];
}

const rounded = <T extends Ball>(point: T): T => {
  const tenths = (value: number) => Math.round(value * 10) / 10;
  return {
    ...point,
    x: tenths(point.x),
    y: tenths(point.y),
    speedX: tenths(point.speedX),
    speedY: tenths(point.speedY),
    time: Math.round(point.time),
  };
};

/** The ball so many milliseconds after it has last met something. */
const flown = ({ x, y, speedX, speedY, time }: Ball, ms: number): Ball => {
  const s = ms / 1000;
  return { x: x + speedX * s, y: y + speedY * s + (gravity * s * s) / 2, speedX, speedY: speedY + gravity * s, time: time + ms };
};

/** One ball from its start into a bucket; nothing when it gets stuck. */
function fall(kind: BoardKind, start: Ball, chance: Random): Fall | undefined {
  const { pins, buckets } = boardPlans[kind];
  const points: Met[] = [{ ...start, pinId: nothing }];
  let last: Ball = start;
  const meet = (ball: Ball, pinId: number) => {
    last = rounded(ball);
    points.push({ ...last, pinId });
  };
  for (let ms = stepMs; last.time + ms < longestMs; ms += stepMs) {
    const ball = flown(last, ms);
    if (ball.y >= mouth) {
      const width = (2 * half) / buckets;
      const bucketIndex = clamp(Math.floor((ball.x + half) / width), 0, buckets - 1);
      const middle = (bucketIndex + 0.5) * width - half;
      const slow = { ...ball, speedY: clamp(ball.speedY, 40, 90) };
      const seconds = (Math.sqrt(slow.speedY ** 2 + 2 * gravity * (floor - ball.y)) - slow.speedY) / gravity;
      const rest = middle + clamp(ball.x - middle, -width / 2 + ballRadius, width / 2 - ballRadius);
      meet({ ...slow, speedX: (rest - ball.x) / seconds }, nothing);
      meet({ x: rest, y: floor, speedX: 0, speedY: 0, time: last.time + seconds * 1000 }, nothing);
      return { bucketIndex, points };
    }
    const wall = half - ballRadius;
    if (Math.abs(ball.x) > wall && ball.x * ball.speedX > 0) {
      meet({ ...ball, x: Math.sign(ball.x) * wall, speedX: -0.6 * ball.speedX }, nothing);
      ms = 0;
      continue;
    }
    for (const pin of pins) {
      const [dx, dy, reach] = [ball.x - pin.x, ball.y - pin.y, pin.radius + ballRadius];
      if (Math.abs(dy) > reach || Math.abs(dx) > reach) continue;
      const distance = Math.hypot(dx, dy);
      const toward = (ball.speedX * dx + ball.speedY * dy) / (distance || 1);
      if (distance >= reach || toward >= 0) continue;
      // No pin is quite round: otherwise a ball could dance on its top for ever.
      const angle = Math.atan2(dy, dx) + (chance.nextDouble() - 0.5) * 0.5;
      const [nx, ny] = [Math.cos(angle), Math.sin(angle)];
      const into = Math.min(ball.speedX * nx + ball.speedY * ny, toward);
      const bounce = into * 1.44 - 5;
      meet(
        {
          ...ball,
          x: pin.x + (dx / distance) * reach,
          y: pin.y + (dy / distance) * reach,
          speedX: ball.speedX - bounce * nx,
          speedY: ball.speedY - bounce * ny,
        },
        pin.id,
      );
      ms = 0;
      break;
    }
    if (points.length > 34) return undefined;
  }
  return undefined;
}

function falls(kind: BoardKind, count: number, chance: Random, start: () => Ball, isWanted: (fall: Fall) => boolean = () => true): Fall[] {
  const found: Fall[] = [];
  for (let tries = 0; found.length < count && tries < count * 40; tries++) {
    const one = fall(kind, start(), chance);
    if (one && (isWanted(one) || tries > count * 12)) found.push(one);
  }
  return found;
}

const made = new Map<string, PathsConfig>();

/** The same for everybody. `hasManyPegs`: balls find the golden pegs. */
export function pathsOf(kind: BoardKind, hasManyPegs: boolean): PathsConfig {
  const key = `${kind} ${hasManyPegs}`;
  const known = made.get(key);
  if (known) return known;
  const chance = new Random(kind.length + (hasManyPegs ? 100 : 0));
  const { pins } = boardPlans[kind];
  const golden = new Set(pins.filter((pin) => pin.kind === 'GOLDEN').map(({ id }) => id));
  const touchesGold = ({ points }: Fall) => points.some(({ pinId }) => golden.has(pinId));
  const big = pins.find((pin) => pin.kind === 'JACKPOT')!;
  const balls = sockets.flatMap((x, socket) =>
    falls(
      kind,
      18,
      chance,
      () => ({ x, y: top, speedX: (chance.nextDouble() - 0.5) * 16, speedY: 0, time: 0 }),
      hasManyPegs ? touchesGold : undefined,
    ).map(({ bucketIndex, points }) => ({ socket, bucketIndex, gravity, path: [...points] })),
  );
  const outOfTheDrum = () => {
    const angle = -Math.PI / 2 + (chance.nextDouble() - 0.5) * 2.2;
    const [nx, ny, reach, speed] = [Math.cos(angle), Math.sin(angle), big.radius + ballRadius, 60 + 45 * chance.nextDouble()];
    return { x: big.x + nx * reach, y: big.y + ny * reach, speedX: nx * speed, speedY: ny * speed, time: 0 };
  };
  const jackpotBalls = falls(kind, 70, chance, outOfTheDrum, ({ points }) => points.every(({ pinId }) => pinId !== big.id)).map(
    ({ bucketIndex, points }) => ({
      bucketIndex,
      gravity,
      path: points.map(({ pinId, ...motion }, i) => {
        const isLast = i === points.length - 1;
        return { entryType: isLast ? ('Bucket' as const) : ('Pin' as const), id: isLast ? bucketIndex : pinId, isJoin: i === 0, ...motion };
      }),
    }),
  );
  const config = { balls, jackpotBalls };
  made.set(key, config);
  return config;
}

/** How often a way touches each pin. */
export function hitsIn(pinIds: readonly number[]): { id: number; hits: number }[] {
  const touched = pinIds.filter((id) => id >= 0);
  return [...new Set(touched)].map((id) => ({ id, hits: touched.filter((other) => other === id).length }));
}
