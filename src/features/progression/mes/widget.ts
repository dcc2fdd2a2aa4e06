/*
 * Puts each running event into the machine's widgets and into the missions center. Both read the
 * same state through shownEvents, so they change together, and both lead to the arena. entryPoints
 * sets up anew only when the kinds of events change; changes within an event reach its widget and
 * mission through a mapped value.
 */
import type { SceneNode } from '../../../engine/nodes/node.ts';
import { showFeatureWidget, type WidgetState } from '../../../framework/widgets/widget.ts';
import type { Host } from '../../../runtime/host.ts';
import { mapped, stateSwitch } from '../../../runtime/observable.ts';
import { words } from '../../../runtime/words.ts';
import { type MissionsItem, putMission } from '../missions-center/api.ts';
import { openArena } from './arena.ts';
import { claimable, cycleProgression, nextMilestone, widgetProgress } from './model.ts';
import { type MesEvent, shownEvents } from './state.ts';
import { lagoon, logo } from './theme.ts';
import { tokenIcon, tokenPicture } from './token.ts';

/**
 * The dot counts the prizes that wait. The words to claim appear only when there are some and no
 * further milestone is left to work for; until then the widget goes on showing progress alone.
 */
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

const missionOf = (host: Host, { energyType, state }: MesEvent): MissionsItem => ({
  id: `MES_${energyType}`,
  title: words(host, 'mes_title'),
  description: words(host, 'mes_mission', cycleProgression(state) ?? ''),
  prize: logo,
  progress: widgetProgress(state).progress,
  until: state.config.expirationTime,
  isReady: claimable(state).length > 0,
  checkIt: (me) => openArena(me, { energyType, source: 'missions_center' }),
});

/** Each event has a widget and a mission of its own. */
export function entryPoints(host: Host): void {
  const events = host.get(shownEvents);
  // Joined into one string, which stays equal while the kinds stay the same. A new array would
  // differ at each change of balance, and the widgets would be built again.
  const types = mapped(events, (all) => all.map(({ energyType }) => energyType).join());
  stateSwitch(host, types, (me) => {
    for (const { energyType, state } of events.value) {
      // Looked up by kind at each change, as the event objects are replaced by updates. It gives
      // undefined once the event is gone, which both uses below pass over.
      const event = mapped(events, (all) => all.find((one) => one.energyType === energyType));
      const look = {
        type: 'MES',
        mission: energyType,
        title: 'mes_title',
        logo,
        token: (tile: Host, into: SceneNode) => tokenIcon(tile, state.config, into),
        flyIcon: tokenPicture(state.config),
        theme: lagoon,
        open: (place: Host) => openArena(place, { energyType, source: 'widget' }),
      } as const;
      showFeatureWidget(
        me,
        look,
        mapped(event, (now) => now && stateOf(me, now)),
      );
      event.watch(me, (now) => now && putMission(me, missionOf(me, now)));
    }
  });
}
