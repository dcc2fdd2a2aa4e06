/**
 * Balls follow prepared paths: points with a speed each, between which the ball flies free. The server says over which
 * pins and into which bucket a ball falls, and we find the path that does so.
 */

import type { SceneNode } from '../../engine/nodes/node.ts';
import type { Vector2D } from '../../engine/nodes/values.ts';
import { dynamicAsset } from '../../runtime/assets/dynamic-assets.ts';
import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { flag, int, list, num, type Of, oneOf, reader } from '../../runtime/record.ts';
import type { Step } from '../../runtime/steps.ts';
import { hasManyGoldenPegs, type PachinkoBall, type PachinkoGameModel } from './model.ts';
import type { Hits } from './server.ts';

const log = logger('PachinkoPaths', Category.FEATURE);

const Motion = { x: num, y: num, speedX: num, speedY: num, time: num };
const BallPathPoint = { pinId: int, ...Motion };
const JackpotPathPoint = { entryType: oneOf('Pin', 'Bucket'), id: int, isJoin: flag, ...Motion };

/** Units as on the server's boards; speeds a second, times in milliseconds. */
const PathsConfig = {
  balls: list({ socket: int, bucketIndex: int, gravity: num, path: list(BallPathPoint) }),
  jackpotBalls: list({ bucketIndex: int, gravity: num, path: list(JackpotPathPoint) }),
};
export type PathsConfig = Of<typeof PathsConfig>;

export interface EntryPoint {
  readonly type: 'Pin' | 'Bucket';
  readonly id: number;
}
interface PachinkoPathPoint {
  /** What the ball meets there. */
  readonly entryPoint: EntryPoint;
  /** The ball only comes together with its path there, and hits nothing. */
  readonly isJoin: boolean;
  readonly position: { x: number; y: number };
  readonly speed: { x: number; y: number };
  readonly time: number;
}
export interface PachinkoPath {
  gravity: number;
  readonly path: readonly PachinkoPathPoint[];
}

const motionOf = ({ x, y, speedX, speedY, time }: Of<typeof Motion>) => ({ position: { x, y }, speed: { x: speedX, y: speedY }, time });

const buildPath = (points: readonly Of<typeof BallPathPoint>[]): PachinkoPathPoint[] =>
  points.map((point) => ({ entryPoint: { type: 'Pin', id: point.pinId }, isJoin: false, ...motionOf(point) }));
export const buildJackpotPath = (points: readonly Of<typeof JackpotPathPoint>[]): PachinkoPathPoint[] =>
  points.map((point) => ({ entryPoint: { type: point.entryType, id: point.id }, isJoin: point.isJoin, ...motionOf(point) }));

/** From the server's units to those of the screen. Times stay as they are. */
export function scalePath(path: PachinkoPath, factor: number): PachinkoPath {
  path.gravity *= factor;
  for (const { position, speed } of path.path)
    for (const vector of [position, speed]) {
      vector.x *= factor;
      vector.y *= factor;
    }
  return path;
}

const assetId = 'pachinko_path_blaze_bolts';

/** The paths of a board, or nothing where they can't be had; its balls then drop straight. */
export async function loadPathsManifest(host: Host, game: PachinkoGameModel): Promise<PathsConfig | undefined> {
  const name = `manifest_${game.boardType.toLowerCase()}_${hasManyGoldenPegs(game) ? 1 : 0}`;
  try {
    const url = (await host.ask(dynamicAsset(assetId)))?.text(name);
    return url ? await host.wait(loadFromAssetsServiceUrl(url)) : void log.warn(`${assetId} has no ${name}`);
  } catch (error) {
    if (host.ended) throw error;
    return void log.warn(`The paths ${name} have not come`, error);
  }
}
async function loadFromAssetsServiceUrl(url: string): Promise<PathsConfig> {
  const answer = await fetch(url);
  if (!answer.ok) throw new Error(`${url} answers with ${answer.status}`);
  return reader(PathsConfig)(await answer.json(), url);
}

// --- which path ---------------------------------------------------------------------------------------------------

interface Recorded {
  readonly bucketIndex: number;
  readonly path: readonly PachinkoPathPoint[];
}
const hitsOn = (path: Recorded['path'], pin: number) => path.filter(({ entryPoint: { type, id } }) => type === 'Pin' && id === pin).length;
const meets = (path: Recorded['path'], pinHits: readonly Hits[]) => pinHits.every(({ id, hits }) => hitsOn(path, id) === hits);

/** Over all of the pins that the ball has hit. Where none does so, over those that pay; the others may differ. */
function fitting<T extends Recorded>(
  paths: readonly T[],
  { bucketIndex, pinHits }: PachinkoBall,
  rewardPins: readonly number[],
): T | undefined {
  const paying = rewardPins.map((id) => ({ id, hits: pinHits.find((hit) => hit.id === id)?.hits ?? 0 }));
  const possible = paths.filter((one) => one.bucketIndex === bucketIndex && meets(one.path, paying));
  return possible.find(({ path }) => meets(path, pinHits)) ?? possible[0];
}

/** All in the server's units. */
interface Drop {
  readonly from: Vector2D;
  readonly to: Vector2D;
}
const straightGravity = 150;
/** Without hitting anything. */
export function straightPath({ from, to }: Drop, bucketIndex: number): PachinkoPath {
  const seconds = Math.sqrt((2 * Math.max(1, to.y - from.y)) / straightGravity);
  const speed = { x: (to.x - from.x) / seconds, y: 0 };
  const nothing = { type: 'Pin', id: -1 } as const;
  return {
    gravity: straightGravity,
    path: [
      { entryPoint: nothing, isJoin: true, position: { ...from }, speed, time: 0 },
      { entryPoint: { type: 'Bucket', id: bucketIndex }, isJoin: false, position: { ...to }, speed: { x: 0, y: 0 }, time: seconds * 1000 },
    ],
  };
}

/** The ball's way from a socket into its bucket. */
export function ballPath(
  config: PathsConfig | undefined,
  socket: number,
  ball: PachinkoBall,
  rewardPins: readonly number[],
  drop: Drop,
): PachinkoPath {
  const paths = (config?.balls ?? []).filter((path) => path.socket === socket).map((path) => ({ ...path, path: buildPath(path.path) }));
  const found = fitting(paths, ball, rewardPins);
  const last = found?.path.at(-1);
  if (!last) return straightPath(drop, ball.bucketIndex);
  const landing = { ...last, entryPoint: { type: 'Bucket', id: ball.bucketIndex } } as const;
  return { gravity: found!.gravity, path: [...found!.path.slice(0, -1), landing] };
}

/** Of balls that burst out of a jackpot pin. Those that fall alike take other paths, as long as there are any. */
export function jackpotPaths(
  config: PathsConfig | undefined,
  balls: readonly PachinkoBall[],
  rewardPins: readonly number[],
  dropOf: (ball: PachinkoBall) => Drop,
): PachinkoPath[] {
  const free = (config?.jackpotBalls ?? []).map((path) => ({ ...path, path: buildJackpotPath(path.path) }));
  return balls.map((ball) => {
    const found = fitting(free, ball, rewardPins);
    if (!found) return straightPath(dropOf(ball), ball.bucketIndex);
    free.splice(free.indexOf(found), 1);
    return { gravity: found.gravity, path: found.path };
  });
}

// --- falling ------------------------------------------------------------------------------------------------------

export interface Falling {
  readonly node: SceneNode;
  readonly path: PachinkoPath;
  /** Milliseconds until it begins to fall. */
  readonly after?: number;
  /** Follow it, each a little later than the one before. */
  readonly trail?: readonly SceneNode[];
}

const trailMs = 22;

/** Where the ball is at a time between the first and the last point. `next` is the point to which it is on its way. */
function place(node: SceneNode, { gravity, path }: PachinkoPath, time: number, next: number): void {
  const last = path[Math.max(0, next - 1)]!;
  const seconds = next === path.length ? 0 : Math.max(0, time - last.time) / 1000;
  node.x = last.position.x + last.speed.x * seconds;
  node.y = last.position.y + (last.speed.y + (gravity * seconds) / 2) * seconds;
}

/** Lets balls fall, all at once, and tells of every point that one reaches. Over when the last one has landed. */
export const playPaths =
  (balls: readonly Falling[], reaches: (ball: number, point: PachinkoPathPoint) => void): Step =>
  () => {
    let passed = 0;
    const reached = balls.map(() => 0);
    const nextAt = (path: PachinkoPath['path'], time: number, from: number) => {
      let next = from;
      while (next > 0 && path[next - 1]!.time > time) next--;
      return next;
    };
    return {
      tick(ms) {
        passed += ms;
        let left = 0;
        for (let i = 0; i < balls.length; i++) {
          const { node, path, after = 0, trail } = balls[i]!;
          const points = path.path;
          const time = passed - after;
          if (time < 0 || reached[i] === points.length) {
            if (time < 0) left++;
            continue;
          }
          while (reached[i]! < points.length && points[reached[i]!]!.time <= time) reaches(i, points[reached[i]!++]!);
          const next = reached[i]!;
          if (next < points.length) left++;
          place(node, path, time, next);
          for (let k = 0; trail && k < trail.length; k++) {
            const then = Math.max(0, Math.min(time, points.at(-1)!.time) - (k + 1) * trailMs);
            place(trail[k]!, path, then, nextAt(points, then, next));
          }
        }
        return left === 0;
      },
    };
  };
