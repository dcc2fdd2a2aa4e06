import type { SceneNode } from '../../engine/nodes/node.ts';
import type { Size } from '../../engine/nodes/values.ts';
import { fieldsOf, type Machine } from '../machine.ts';
import { aspectRatios, type ScreenScale } from '../presentation.ts';

type Ratio = keyof typeof aspectRatios;

/** What the machine says of screens of the shape that is nearest to this one. */
function settingsOn({ screenScale = {} }: Machine, { width, height }: Size): ScreenScale {
  const ratio = Math.max(width, height) / Math.min(width, height);
  const farness = (each: Ratio) => Math.abs(aspectRatios[each] - ratio);
  const nearest = (Object.keys(aspectRatios) as Ratio[]).reduce((best, each) => (farness(each) < farness(best) ? each : best));
  return screenScale[nearest] ?? {};
}

export function scaleOn(machine: Machine, screen: Size, playing: readonly number[]): number {
  const { landscape = 1, portrait = 1, wide = landscape, ...on } = settingsOn(machine, screen);
  if (screen.width < screen.height) return portrait;
  const { reels } = fieldsOf(machine)[playing[0] ?? 0]!;
  const byReels = { 4: on.fourReels, 8: on.eightReels, 10: on.tenReels }[reels];
  return byReels ?? (reels > 5 || playing.length > 1 ? wide : landscape);
}

export const bonusScaleOn = (machine: Machine, screen: Size): number => settingsOn(machine, screen).bonus ?? 1;

/** Shows the reels, and what lies on them, as large as the machine wants them on this screen. */
export function fitToScreen(root: SceneNode, machine: Machine, playing: readonly number[]): void {
  if (!machine.screenScale) return;
  const { topPadding = 1, leftPadding = 1 } = settingsOn(machine, root);
  const reels = root.find('screenScale')!;
  Object.assign(reels, { x: 0, y: 0, scale: 1 });
  const corner = root.fromScreen(reels.toScreen({ x: 0, y: 0 }));
  Object.assign(reels, { x: corner.x * (leftPadding - 1), y: corner.y * (topPadding - 1), scale: scaleOn(machine, root, playing) });
}
