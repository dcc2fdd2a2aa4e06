import { feature } from '../../../framework/feature.ts';
import { SelfTest } from '../../../framework/autotesting.ts';
import { requestClientLogs } from '../../../framework/client-logs.ts';
import { GenericPopup } from '../../../framework/popups/generic.ts';
import { type Popup, popups } from '../../../framework/view.ts';
import { games, Lobby, menuItem } from '../../../lobby/api.ts';
import { forgetLogin } from '../../../net/api.ts';
import { IDevice } from '../../../net/device.ts';
import { ExternalApi } from '../../../shell/external-api.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { Category, consoleTarget, logger, LogManager } from '../../../runtime/log.ts';
import { text } from '../../../runtime/record.ts';
import { IRequestConveyor } from '../../../runtime/server.ts';
import { config } from '../../../runtime/settings.ts';
import { words } from '../../../runtime/words.ts';
import { DeveloperSettings, ResolutionSettings } from './api.ts';
import { showAreas } from './areas.ts';
import { showDebugLines } from './lines.ts';
import { type Item, SelectionPopup } from './panel.ts';

const log = logger('DeveloperPanel', Category.APPLICATION);

/** Where the support reads the logs that clients have sent. */
const LogViewer = config({ LINKS_LOG_VIEWER: text });

const ok = (host: Host) => words(host, 'popups_btnName_Ok');
const pick = async (host: Host, title: string, items: readonly Item[]): Promise<Item | undefined> => {
  const chosen = await host.show(SelectionPopup, { title, items });
  return chosen === 'CLOSE' ? undefined : chosen;
};

async function sendLogs(host: Host): Promise<void> {
  const id = await requestClientLogs(host, 'DEVELOPER_PANEL');
  if (!id) return;
  const answer = await host.show(GenericPopup, {
    title: 'Logs sent',
    lines: ['The logs are kept as', id.slice(0, 120)],
    buttons: [ok(host), 'Copy URL to Clipboard'],
  });
  if (answer === 'SECOND_BUTTON') await navigator.clipboard?.writeText(`${host.get(LogViewer).LINKS_LOG_VIEWER}/${id}`);
}

/** Machines are answered by one of the server's packs of stubs, or by the server again. */
async function showStubPackSelectionPopup(host: Host): Promise<void> {
  const settings = host.get(DeveloperSettings);
  settings.IsGameApiStubEnabled = !settings.IsGameApiStubEnabled;
  if (!settings.IsGameApiStubEnabled) return;
  const packs = Array.from({ length: 15 }, (_, i) => ({ id: String(i), name: String(i) }));
  const pack = await pick(host, 'Stubs', packs);
  if (pack) settings.GameApiStubId = pack.id;
}

async function changeResolution(host: Host): Promise<void> {
  const resolution = await pick(
    host,
    'Change resolution?',
    ['480', '640', '720'].map((lines) => ({ id: lines, name: lines })),
  );
  if (!resolution) return;
  const answer = await host.show(GenericPopup, {
    title: 'Change resolution?',
    lines: [`If you press OK game will have ${resolution.name} resolution after restart`],
    buttons: [ok(host)],
  });
  if (answer === 'FIRST_BUTTON') host.get(ResolutionSettings).customResolution = Number(resolution.id);
}

/** The next start is that of a new device. */
async function logoutAndClearStorage(host: Host): Promise<void> {
  try {
    forgetLogin(host);
    await host.get(ExternalApi).logOut();
  } catch (error) {
    log.warn('Could not log out', error);
  }
  try {
    localStorage.clear();
  } catch (cause) {
    throw new Error('Settings cleanup', { cause });
  }
  host.get(IDevice).restart();
}

async function selfTest(host: Host): Promise<void> {
  const lines = ['Please launch any machine for triggering the test.'];
  await host.show(GenericPopup, { title: 'Memory leak test', lines, buttons: ['Close'] });
  host.publish(SelfTest.startMachineMemoryTest);
}

async function openMachine(host: Host): Promise<void> {
  const items = host
    .get(games)
    .getGameModelsByType('lobby')
    .map(({ gameId, name }) => ({ id: String(gameId), name: `${gameId} ${name}` }));
  const machine = await pick(host, 'Search for machine', items);
  if (machine) await host.ask(Lobby.launchWithNavigation, { machineId: Number(machine.id) });
}

const nameOf = ({ path }: Popup<any, unknown>) => (typeof path === 'string' ? path.replace(/^.*\/(scene)?|@?\.object$/g, '') : '');

/** Every popup that is loaded and can be shown without its game around it. */
async function testPopup(host: Host): Promise<void> {
  const all = popups.filter((popup) => popup.example !== undefined && nameOf(popup));
  const chosen = await pick(
    host,
    'Popups',
    all.map((popup, i) => ({ id: String(i), name: nameOf(popup) })),
  );
  const popup = chosen && all[Number(chosen.id)];
  if (popup) await host.show(popup, popup.example);
}

/** What is switched on until it is switched off again, or the player leaves. */
const running = perSession(() => new Map<string, Host>());

/** Every request of the session takes so many ms longer. */
async function answerSlowly(host: Host): Promise<void> {
  const conveyor = host.get(IRequestConveyor);
  const { send } = conveyor;
  conveyor.send = async (call) => {
    await new Promise((done) => setTimeout(done, 3000));
    return send.call(conveyor, call);
  };
  host.own(() => void (conveyor.send = send));
  await host.wait(new Promise(() => {}));
}
const logToConsole = (host: Host) => {
  host.own(LogManager.DEFAULT.addTarget('TRACE', 'FATAL', consoleTarget()));
  return host.wait(new Promise(() => {}));
};

const options: Readonly<Record<string, (host: Host) => unknown>> = {
  'Logs in the console': logToConsole,
  'Slow responses': answerSlowly,
  'Debug lines': showDebugLines,
  'Bounds of nodes': showAreas('bounds'),
  'Touch areas': showAreas('touches'),
};
const stubs = 'Machines from stubs';
const actions: Readonly<Record<string, (host: Host) => Promise<unknown>>> = {
  [stubs]: showStubPackSelectionPopup,
  'Send logs': sendLogs,
  'Open a machine': openMachine,
  'Show a popup': testPopup,
  'Memory leak test': selfTest,
  'Change resolution': changeResolution,
  'Log out and clear storage': logoutAndClearStorage,
};

async function openPanel(host: Host, session: Host): Promise<void> {
  const on = host.get(running);
  const hasStubs = host.get(DeveloperSettings).IsGameApiStubEnabled;
  const items = [
    ...Object.keys(options).map((name) => ({ id: name, name, isOn: on.has(name) })),
    ...Object.keys(actions).map((name) => ({ id: name, name, ...(name === stubs && { isOn: hasStubs }) })),
  ];
  const chosen = await pick(host, 'Developer panel', items);
  if (!chosen) return;
  if (actions[chosen.id]) return void (await actions[chosen.id]!(host));
  if (on.has(chosen.id)) {
    on.get(chosen.id)!.end();
    on.delete(chosen.id);
  } else {
    const life = session.child();
    on.set(chosen.id, life);
    life.start(async (me) => void (await options[chosen.id]!(me)));
  }
}

export default feature({
  always: [
    (session) => menuItem(session, { id: 'dev', icon: 'settings', caption: 'developer_panel', open: (host) => openPanel(host, session) }),
  ],
});
