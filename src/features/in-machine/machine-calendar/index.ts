import type { SceneNode } from '../../../engine/nodes/node.ts';
import { feature } from '../../../framework/feature.ts';
import { fill } from '../../../framework/screen/outlets.ts';
import { build, button, sceneView } from '../../../framework/views/view.ts';
import { MachineRightSlot, openMachine } from '../../../machine/api.ts';
import type { Host } from '../../../runtime/host.ts';
import { live } from '../../../runtime/live.ts';
import { neededSettings } from '../../../runtime/server/game-settings.ts';
import { MachineCalendar } from './api.ts';
import { runCalendar } from './game.ts';
import { CalendarSettings } from './server.ts';

const CalendarButton = sceneView('CalendarModule/sceneCalendarButton.object', { open: button('calendarBtn') });

const calendarSettings = live({ ask: (host: Host) => host.ask(neededSettings('MACHINE_CALENDAR', CalendarSettings)) });

async function calendarOf(host: Host) {
  const [{ machine }, settings] = await Promise.all([openMachine(host), host.ask(calendarSettings)]);
  return settings?.machines[machine];
}

async function calendarDoor(host: Host, into: SceneNode): Promise<void> {
  if (!(await calendarOf(host))) return;
  const { open } = await build(host, CalendarButton, into);
  host.on(open.tapped, () => host.ask(MachineCalendar.open));
}

async function calendarGame(host: Host): Promise<void> {
  const data = await calendarOf(host);
  if (data) await runCalendar(host, data);
}

export default feature({ game: [calendarGame, fill(MachineRightSlot, calendarDoor, 5)] });
