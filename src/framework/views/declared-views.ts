import { Signal } from '../../runtime/signal.ts';
import type { Parts } from './view.ts';

/** A view or popup: the nodes that the code expects of a scene. A popup with skins finds its path from its data. */
export interface DeclaredView {
  readonly path: string | ((data: never) => string);
  readonly parts: Parts;
  readonly example?: unknown;
}

/** Tells of each view as its file is loaded, so that a test can hold it against its scene. */
export const viewDeclared = new Signal<DeclaredView>();

export function declareView<V extends DeclaredView>(view: V): V {
  viewDeclared.emit(view);
  return view;
}
