import { fills } from '../../engine/layout/layout.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import { RenderTargetNode } from '../../engine/nodes/render-target.ts';
import type { Life } from '../../runtime/life.ts';

export const DEFAULT_FADE_COEFFICIENT = 0.72;

export interface ScaleSettings {
  readonly duration: number;
  readonly scaleFrom: number;
  readonly scaleTo: number;
}
export const defaultScaleSettings: ScaleSettings = { duration: 500, scaleFrom: 0.6, scaleTo: 1 };

/** How a popup comes and goes, and what lies behind it. */
export interface ShowingBehavior {
  /** How dark the veil gets, from 0 to 1. Unless said the usual, and less above another popup, since veils add up. */
  readonly fadeCoefficient?: number;
  /** How dark the veil is from the first frame on, for a popup that follows another one without a flash. */
  readonly initialFadeCoefficient?: number;
  /** Unless said it plays its scene's `show` and `hide`, or springs up. `false`: it is just there, and its code animates it. */
  readonly scale?: Partial<ScaleSettings> | false;
  /** What lies behind it becomes a still picture, which costs nothing to draw. */
  readonly snapshot?: boolean;
  /** Nothing of what lies behind it can be seen. It is hidden once the popup has come, and makes no frames. */
  readonly covers?: boolean;
  /** The popup that it was opened from is gone meanwhile: for one that is as large. */
  readonly replaces?: boolean;
  /** Fingers reach what lies behind it. */
  readonly letsThrough?: boolean;
}

export const showingBehaviors = {
  default: {},
  noFade: { fadeCoefficient: 0 },
  /** For scenes that bring their own ground and entrance. */
  empty: { fadeCoefficient: 0, scale: false },
  /** The same for a `page`: the bar over it is still seen, and another popup would peep out there. */
  page: { fadeCoefficient: 0, scale: false, snapshot: true, replaces: true },
  /** The same for a ground that covers the whole screen. */
  wholeScreen: { fadeCoefficient: 0, scale: false, covers: true },
  invisible: { fadeCoefficient: 0, scale: false },
  null: { fadeCoefficient: 0, scale: false, letsThrough: true },
  snapshotBack: { fadeCoefficient: 0, scale: {}, snapshot: true },
  snapshotWithFadeBack: { scale: {}, snapshot: true },
} as const satisfies Record<string, ShowingBehavior>;

/** A ready one by its name, or one's own: `'noFade'`, `{ fadeCoefficient: 0.9 }`. */
export type Showing = keyof typeof showingBehaviors | ShowingBehavior;
export const behaviorOf = (showing: Showing = 'default'): ShowingBehavior =>
  typeof showing === 'string' ? showingBehaviors[showing] : showing;

/** Hides a node until `life` ends, unless somebody else does already. */
export function hideMeanwhile(life: Life, node: SceneNode): void {
  if (node.hidden) return;
  node.hidden = true;
  life.own(() => {
    node.hidden = false;
    redrawBehind(node); // a picture that was drawn meanwhile, as when the phone is turned, lacks it
  });
}

/** What lies behind a popup may be a still picture. It is drawn anew with this node, for a balance that counts up. */
export function redrawBehind(node: SceneNode): void {
  for (let above = node.parent; above; above = above.parent) if (above.isTarget()) above.invalidate();
}

/** Shows a node that fills its parent as a still picture, until `life` ends. Another popup may take such a picture of it, too, and keep it longer. */
export function wrapWithSnapshotBack(life: Life, node: SceneNode): void {
  const snapshot = Object.assign(new RenderTargetNode(node.game), { layout: fills, mode: 'once', order: node.order });
  node.parent!.add(snapshot);
  snapshot.add(node);
  life.own(() => {
    const { parent } = snapshot;
    if (!parent || parent.isDisposed) return; // all that lies in it has ended, too
    for (const behind of snapshot.children.slice()) parent.add(behind);
    snapshot.dispose();
  });
}
