import { addToShowingQueue } from '../../../framework/widgets/notices.ts';
import { widget } from '../../../framework/widgets/widget.ts';
import { clock } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';
import { missionsItem } from '../missions-center/api.ts';
import { openArena } from './arena.ts';
import { lagoon, token } from './look.ts';
import { claimable, widgetProgress } from './model.ts';
import { mesEvents, shownEvents, tokensReceived } from './state.ts';

const hour = 3_600_000;

/** Of several events, the first is on show. */
export const mesWidget = widget({
  type: 'MES',
  title: 'mes_title',
  logo: token,
  theme: lagoon,
  source: shownEvents,
  open: async (host) => {
    const [event] = await host.ask(mesEvents);
    if (event) await openArena(host, { energyType: event.energyType, source: 'widget' });
  },
  state([event]) {
    if (!event) return false;
    const { progress, progressText } = widgetProgress(event.state);
    const prizes = claimable(event.state).length;
    const frame = prizes > 0 ? 'shining' : 'plain';
    return { progress, counter: progressText, dot: prizes, until: event.state.config.expirationTime, frame };
  },
});

export const mesMission = missionsItem(
  shownEvents,
  ([event], host) =>
    event && {
      id: 'MES',
      title: words(host, 'mes_title'),
      description: words(host, 'mes_mission'),
      prize: token,
      progress: widgetProgress(event.state).progress,
      until: event.state.config.expirationTime,
      isReady: claimable(event.state).length > 0,
      checkIt: (me) => openArena(me, { energyType: event.energyType, source: 'missions_center' }),
    },
);

/** For one visit to a machine: tokens arrive one after the other, and the last hour is announced once. */
export function widgetNotices(host: Host): void {
  host.on(host.get(tokensReceived), ({ update }) =>
    addToShowingQueue(host, 'MES', {
      type: 'mes_tokens',
      content: words(host, 'mes_received', update.energyDelta),
      focusWidget: true,
    }),
  );
  let isUrgent = false;
  host.get(shownEvents).watch(host, ([event]) => {
    const left = event ? event.state.config.expirationTime - clock.now() : 0;
    if (isUrgent || left <= 0 || left > hour) return;
    isUrgent = true;
    addToShowingQueue(host, 'MES', { type: 'mes_timer_urgency', content: words(host, 'mes_lastHour'), focusWidget: false }, true);
  });
}
