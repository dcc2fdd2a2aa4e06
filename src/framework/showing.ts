import { curves } from '../engine/actions/easing.ts';
import { fills } from '../engine/layout/layout.ts';
import type { SceneNode } from '../engine/nodes/node.ts';
import { RenderTargetNode } from '../engine/nodes/render-target.ts';
import type { Life } from '../runtime/life.ts';
import type { Ease } from '../runtime/steps.ts';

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
  /** Fingers reach what lies behind it. */
  readonly letsThrough?: boolean;
}

export const showingBehaviors = {
  default: {},
  noFade: { fadeCoefficient: 0 },
  /** For scenes that bring their own ground and entrance. */
  empty: { fadeCoefficient: 0, scale: false },
  invisible: { fadeCoefficient: 0, scale: false },
  null: { fadeCoefficient: 0, scale: false, letsThrough: true },
  snapshotBack: { fadeCoefficient: 0, scale: {}, snapshot: true },
  snapshotWithFadeBack: { scale: {}, snapshot: true },
} as const satisfies Record<string, ShowingBehavior>;

/** A ready one by its name, or one's own: `'noFade'`, `{ fadeCoefficient: 0.9 }`. */
export type Showing = keyof typeof showingBehaviors | ShowingBehavior;
export const behaviorOf = (showing: Showing = 'default'): ShowingBehavior =>
  typeof showing === 'string' ? showingBehaviors[showing] : showing;

/** Shows a node that fills its parent as a still picture, until `life` ends. */
export function wrapWithSnapshotBack(life: Life, node: SceneNode): void {
  const parent = node.parent!;
  const snapshot = Object.assign(new RenderTargetNode(node.game), { layout: fills, mode: 'once', order: node.order });
  parent.add(snapshot);
  snapshot.add(node);
  life.own(() => {
    if (!node.isDisposed) parent.add(node);
    snapshot.dispose();
  });
}

/** What covers a place while the player waits. All of them keep fingers and the back button away. */
export interface OverlaySettings {
  readonly fadeStartValue: number;
  readonly fadeEndValue: number;
  readonly fadeInDurationMs: number;
  readonly fadeInInterpolationFunction: Ease;
  /** Without it there is no indicator. */
  readonly loadingIndicatorAppearDurationMs?: number;
}

const shade = (alpha: number): OverlaySettings => ({
  fadeStartValue: alpha,
  fadeEndValue: alpha,
  fadeInDurationMs: 0,
  fadeInInterpolationFunction: curves.in,
});
const loading = { ...shade(0), fadeEndValue: 0.7, fadeInDurationMs: 1000, loadingIndicatorAppearDurationMs: 1000 };

export const overlays = {
  loading,
  opaque: { ...loading, fadeEndValue: 1 },
  fade: shade(0.8),
  invisible: shade(0),
} satisfies Record<string, OverlaySettings>;

export type Overlay = keyof typeof overlays | OverlaySettings;
