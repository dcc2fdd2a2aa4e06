import { solid } from '../../engine/input/touch.ts';
import { holdNotices } from '../../framework/screen/hold-notices.ts';
import { opened, outlet } from '../../framework/screen/outlets.ts';
import { ViewContext } from '../../framework/screen/place.ts';
import { back, build, button, holder, sceneView, states } from '../../framework/views/view.ts';
import type { Host } from '../../runtime/host.ts';
import { changeState } from './state.ts';

/** The whole panel, in front of its tabs. */
export const SidePanelOutlet = outlet('machineSidePanelPlugins');

const Canvas = sceneView('MachineSidePanel/Canvas/sceneCanvas@.object', {
  size: states('msp_canvas', 'vertical', 'expanded'),
  vertical: states('verticalVcHolder'),
  expanded: states('expandedVcHolder'),
  verticalStage: holder('verticalVcHolderStage'),
  expandedStage: holder('expandedVcHolderStage'),
  close: button('canvasCloseBtn'),
});

/** Two parts of the screen for a feature that plays beside the reels: `host.at(canvas.vertical).show(SmallPrize)`. */
interface PanelCanvas {
  /** In place of what the open tab shows; on narrow and upright screens, of the tabs, too. */
  readonly vertical: ViewContext;
  /** In place of the whole panel. */
  readonly expanded: ViewContext;
  /** Which of them the player sees; the first one to begin with. */
  show(which: 'vertical' | 'expanded'): void;
}

/** Plays something in the open machine's panel until it is over, or the player closes it. Nothing happens where there is no panel. */
export async function openCanvas(host: Host, play: (host: Host, canvas: PanelCanvas) => unknown): Promise<void> {
  const mainContainer = opened(host, SidePanelOutlet);
  if (!mainContainer) return;
  await host.run(async (me) => {
    me.own(mainContainer.life.own(() => me.end()));
    holdNotices(me, 'bubbles');
    const view = await build(me, Canvas, mainContainer);
    view.verticalStage.touch = view.expandedStage.touch = solid; // the tab's tiles lie behind
    const show = (canvasState: 'vertical' | 'expanded') => {
      view.size.state = canvasState;
      changeState(me, { canvasState });
    };
    const contextOf = (holder: typeof view.vertical) => {
      const context = new ViewContext(holder);
      me.own(context);
      return context;
    };
    const canvas = { vertical: contextOf(view.vertical), expanded: contextOf(view.expanded), show };
    me.own(() => changeState(host, { canvasState: undefined }));
    show('vertical');
    const closed = me.choice({ close: view.close.tapped, back });
    await Promise.race([closed, play(me, canvas)]);
  });
}
