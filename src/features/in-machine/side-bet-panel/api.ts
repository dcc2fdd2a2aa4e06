/*
 * Lets a feature put its content into the side-bet panel by a request over the bus. The answer is
 * a Disposable that the asking host then owns, so the entry leaves with its owner.
 */
import type { Content } from '../../../framework/widgets/widget.ts';
import { request, topic } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import type { Disposable } from '../../../runtime/signal.ts';

const log = logger('SideBetPanel', Category.FEATURE);

export interface SideBetFeature {
  readonly featureName: string;
  readonly content: Content;
}

export const SideBetPanel = topic('GB.SideBetPanel', {
  bind: request<SideBetFeature & { readonly owner: Host }, Disposable | undefined>('EVENT_BIND_SIDE_BET_PANEL_FEATURE'),
});

const [attempts, pauseMs] = [5, 500];

/** Puts a feature into the side-bet panel while the host lives. The panel may start later than the feature, so it is asked again. */
export async function bindSideBetPanel(owner: Host, feature: SideBetFeature): Promise<void> {
  // Each failure is followed by a pause, the last one too, so the error is logged after at least 5
  // × 500 = 2500 ms.
  for (let attempt = 0; attempt < attempts; attempt++) {
    // The second argument disposes of a binding that arrives too late for the owner to take it.
    const binding = await owner.wait(SideBetPanel.bind.ask(owner, { ...feature, owner }), (late) => late?.dispose());
    if (binding) return void owner.own(binding);
    log.warn("Can't publish EVENT_BIND_SIDE_BET_PANEL_FEATURE: The subscriber has not been activated yet");
    await owner.delay(pauseMs);
  }
  log.error("Can't create binding: The subscriber has not been activated");
}
