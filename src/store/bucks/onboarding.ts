import { isInside, Touches } from '../../engine/input/touch.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import { pulse } from '../../framework/motion/motion.ts';
import { Screen } from '../../framework/screen/screen.ts';
import { keepBeside } from '../../framework/toolkit/tip-position.ts';
import { back, build, holder, label, sceneView, type ViewOf } from '../../framework/views/view.ts';
import type { Host } from '../../runtime/host.ts';
import { move } from '../../runtime/steps.ts';
import { words } from '../../runtime/words.ts';
import type { BucksOnboarding } from './api.ts';
import { GlimBucksSettings, tellOfBucks } from './popups.ts';

const Tooltips = sceneView('GlimBucks/Popups/Onboarding/sceneGlimBucksTooltips@.object', {
  shade: holder('shade'),
  tip: holder('tooltip'),
  text: label('tooltipTxt'),
});

/** Milliseconds in which the gifts fly away. */
const collecting = 3000;

/** Until the host ends, only these nodes can be touched. */
function allowOnly(host: Host, nodes: readonly SceneNode[], outside: () => void = () => {}): void {
  const { filters } = host.get(Touches);
  const allows: Parameters<typeof filters.add>[0] = (touch) => nodes.some((node) => isInside(node, touch)) || (outside(), false);
  filters.add(allows);
  host.own(() => filters.delete(allows));
}

/** Points at a button until it is tapped, which also does what it always does. False when it has gone, or the player turns back. */
const pointAt = (host: Host, view: ViewOf<typeof Tooltips>, button: SceneNode, text: string, suppressed: readonly SceneNode[] = []) =>
  host.run(async (me) => {
    me.own(button.life.own(() => me.end()));
    for (const other of suppressed.filter(({ enabled }) => enabled)) {
      other.enabled = false;
      me.own(() => void (other.enabled = true));
    }
    view.text.text = words(me, text);
    view.shade.visible = true;
    view.tip.alpha = 1;
    keepBeside(me, view.tip, button);
    allowOnly(me, [button, ...suppressed], () => me.start((one) => one.animate(pulse(view.tip))));
    const [what] = await me.choice({ tapped: button.tapped, back });
    return what === 'tapped';
  });

/** The player's first bucks: collect them, read what they are, see where they are kept. */
export async function onboard(host: Host, { collectAll, suppressed, stash }: BucksOnboarding): Promise<void> {
  const settings = host.get(GlimBucksSettings);
  if (settings.IsGlimBucksOnboardingShown) return;
  const view = await build(host, Tooltips, host.get(Screen).flights);
  if (!(await pointAt(host, view, collectAll, 'bucks_tipCollect', suppressed))) return;
  settings.IsGlimBucksOnboardingShown = true;
  await host.run(async (me) => {
    allowOnly(me, []);
    await Promise.all([me.animate(move(view.tip, { alpha: 0 }, 200)), me.delay(collecting)]);
  });
  view.shade.visible = false;
  const hasLeft = await tellOfBucks(host, ({ close, buyNow, body }, me) => allowOnly(me, [close, buyNow, body]));
  if (stash && !hasLeft) await pointAt(host, view, stash, 'bucks_tipStash');
}
