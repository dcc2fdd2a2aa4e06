import { Game } from '../engine/game/game.ts';
import type { Host } from '../runtime/host.ts';
import type { Parts, SceneView } from './view.ts';

const folderOf = (path: string) => path.slice(0, path.lastIndexOf('/'));

/**
 * Lets the operators restyle a view without a release: where the asset list has the package "Remote/<its folder>", the
 * scene of the same name in there is shown. `await build(host, restyled(host, Badge))`.
 */
export function restyled<N extends Parts>(host: Host, view: SceneView<N>): SceneView<N> {
  const path = `Remote/${view.path}`;
  return host.get(Game).content.packageOf(path) === folderOf(path) ? { ...view, path } : view;
}
