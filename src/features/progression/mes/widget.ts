import type { SceneNode } from '../../../engine/nodes/node.ts';
import { showFeatureWidget, type WidgetState } from '../../../framework/widgets/widget.ts';
import type { Host } from '../../../runtime/host.ts';
import { mapped, stateSwitch } from '../../../runtime/observable.ts';
import { words } from '../../../runtime/words.ts';
import { missionsItem } from '../missions-center/api.ts';
import { openArena } from './arena.ts';
import { lagoon, logo } from './look.ts';
import { claimable, nextMilestone, widgetProgress } from './model.ts';
import { type MesEvent, shownEvents } from './state.ts';
import { tokenIcon, tokenPicture } from './token.ts';

function stateOf(host: Host, { state }: MesEvent): WidgetState {
  const { progress, progressText } = widgetProgress(state);
  const prizes = claimable(state).length;
  return {
    progress,
    counter: progressText,
    dot: prizes,
    until: state.config.expirationTime,
    frame: prizes > 0 ? 'shining' : 'plain',
    action: prizes > 0 && !nextMilestone(state) ? words(host, 'mes_claim') : undefined,
  };
}

/** Each event has a widget of its own. */
export function mesWidgets(host: Host): void {
  const events = host.get(shownEvents);
  const find = (wanted: string) => events.value.find(({ energyType }) => energyType === wanted);
  stateSwitch(
    host,
    mapped(events, (all) => all.map(({ energyType }) => energyType).join()),
    (me) => {
      for (const { energyType, state } of events.value) {
        const look = {
          type: 'MES',
          mission: energyType,
          title: 'mes_title',
          logo,
          counted: (tile: Host, into: SceneNode) => tokenIcon(tile, state.config, into),
          flyIcon: tokenPicture(state.config),
          theme: lagoon,
          open: (place: Host) => openArena(place, { energyType, source: 'widget' }),
        } as const;
        showFeatureWidget(
          me,
          look,
          mapped(events, () => {
            const event = find(energyType);
            return event && stateOf(me, event);
          }),
        );
      }
    },
  );
}

export const mesMission = missionsItem(
  shownEvents,
  ([event], host) =>
    event && {
      id: 'MES',
      title: words(host, 'mes_title'),
      description: words(host, 'mes_mission'),
      prize: logo,
      progress: widgetProgress(event.state).progress,
      until: event.state.config.expirationTime,
      isReady: claimable(event.state).length > 0,
      checkIt: (me) => openArena(me, { energyType: event.energyType, source: 'missions_center' }),
    },
);
