import { range } from '../../runtime/numbers.ts';
import type { Stage } from './stage.ts';

/**
 * A machine may have a scene, a sound or a state for each reel or line, with its number at the end. Where the server plays
 * more of them, those that follow have that of the last.
 */
export function orOfLastReel(name: string, has: (name: string) => boolean): string {
  if (has(name)) return name;
  const [, before = '', reel = '0', after = ''] = /^(.*\D)(\d+)(\D*)$/.exec(name) ?? [];
  const last = range(Number(reel)).findLast((each) => has(`${before}${each}${after}`));
  return last === undefined ? name : `${before}${last}${after}`;
}

export function withFurtherReels(stage: Stage, areThere: () => boolean): Stage {
  const known = (scene: string) => (areThere() ? orOfLastReel(scene, stage.has) : scene);
  return { ...stage, has: (scene) => stage.has(known(scene)), make: (scene) => stage.make(known(scene)) };
}
