import type { SceneNode } from '../../../engine/nodes/node.ts';
import { build, holder, picture, progress, sceneView, states, type View } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { move } from '../../../runtime/steps.ts';

/** How likely the next spin brings something. */
export interface ProbabilityModel {
  /** From 0 to 100. */
  readonly probabilityProgress: number;
  /** The picture on the symbols. */
  readonly watermarkIcon?: string | undefined;
}

const [FIRST_ICON_PROGRESS, SECOND_ICON_PROGRESS, THIRD_ICON_PROGRESS] = [25, 60, 100];

const ProbabilityWidget = sceneView('sku_craze_info_tooltip/sceneProbability.object', {
  bar: progress('probabilityProgress'),
  icon_0: states('probabilityIcon_0', 'dark', 'lit'),
  icon_1: states('probabilityIcon_1', 'dark', 'lit'),
  icon_2: states('probabilityIcon_2', 'dark', 'lit'),
  watermark: picture('probabilityWatermark', 'fit'),
  root: holder('probability'),
});

/** Shows each model; the first one with a picture gives the widget its own. */
export function probabilityPresenter(
  host: Host,
  view: Pick<View<(typeof ProbabilityWidget)['parts']>, 'bar' | 'icon_0' | 'icon_1' | 'icon_2'> & {
    readonly watermark: { picture: string };
  },
): (model: ProbabilityModel) => void {
  let hasIcon = false;
  return ({ probabilityProgress, watermarkIcon }) => {
    host.start((me) => me.animate(move(view.bar, { value: probabilityProgress / 100 }, 300)));
    const lit = (from: number) => (probabilityProgress >= from ? 'lit' : 'dark');
    view.icon_0.state = lit(FIRST_ICON_PROGRESS);
    view.icon_1.state = lit(SECOND_ICON_PROGRESS);
    view.icon_2.state = lit(THIRD_ICON_PROGRESS);
    if (hasIcon || !watermarkIcon) return;
    view.watermark.picture = watermarkIcon;
    hasIcon = true;
  };
}

export const probabilityWidget = async (host: Host, into: SceneNode) =>
  probabilityPresenter(host, await build(host, ProbabilityWidget, into));
