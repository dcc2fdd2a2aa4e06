import { EventContexts } from '../../../runtime/analytics/contexts.ts';
import type { Host } from '../../../runtime/host.ts';
import { logEvent } from '../../../runtime/server.ts';

type FunnelEvent = 'ONBOARDING_START' | 'ONBOARDING_COLLECT_WELCOME_BONUS_ACTION' | 'ONBOARDING_TAPPED_ON_MACHINE_ICON_ACTION';

/** Sent at once: of those who leave in their first minute we want to know how far they came. */
export function tellFunnel(host: Host, name: FunnelEvent): void {
  const contexts = host.scope.find(EventContexts);
  const fields = { ...contexts?.funnel('ftue'), ...(name === 'ONBOARDING_START' && contexts?.timer('loading')) };
  logEvent(host, name, fields, { isUrgent: true });
}
