import type { Scene } from './scenes.ts';

/**
 * What an engine brings to the bench: a module that exports `create`.
 *
 *   export const create: Create = (canvas, scene) => ({ frame(t) { … }, dispose() { … } });
 *
 * `create` gets a canvas of any size and a scene as plain data (see scenes.ts).
 * - The whole scene, `scene.width` by `scene.height`, fills the canvas.
 * - Nodes stand in draw order: a parent first, its whole subtree right behind it.
 * - Pictures come from `paint(atlas)`; `at`, `cycle`, `stepOf` and `caption` say
 *   what a cell, a move, a swap and a text mean. All are in read.ts.
 * - Scripts work out every move, swap and text anew in every frame, as a game
 *   would; formulas in shaders don't count. Each node is one object of the engine
 *   that a game could change at any time. Only a swarm (`swarmOf`) may consist of
 *   the engine's particles.
 * - The engine's own frame loop, sound and input are off; no antialiasing;
 *   the background is `backdrop`.
 */
export type Create = (canvas: HTMLCanvasElement, scene: Scene) => Stage | Promise<Stage>;

export interface Stage {
  /**
   * Brings the scene to the time `t` (seconds) and issues all its draw calls
   * before it returns. In a scene with a `popup`, first destroys the nodes from
   * that index to the end and builds them again; the call at `t` = 0 may keep
   * the ones that `create` has just built.
   */
  frame(t: number): void;
  /** Gives back everything; the canvas is thrown away afterwards. */
  dispose(): void;
}
