import { Game } from '../../../engine/game/game.ts';
import { SelfTest } from '../../../framework/app/autotesting.ts';
import { requestClientLogs } from '../../../framework/app/client-logs.ts';
import { copyText } from '../../../framework/app/clipboard.ts';
import { feature } from '../../../framework/feature.ts';
import { GenericPopup } from '../../../framework/popups/generic.ts';
import { games, Lobby, menuItem } from '../../../lobby/api.ts';
import { ownStubs, StubSettings } from '../../../machine/api.ts';
import { forgetLogin } from '../../../net/api.ts';
import { IDevice } from '../../../net/device.ts';
import { ILauncher } from '../../../net/launcher.ts';
import { type Host, perSession, Session } from '../../../runtime/host.ts';
import { Category, consoleTarget, logger, LogManager } from '../../../runtime/log.ts';
import { text } from '../../../runtime/record.ts';
import { IRequestConveyor } from '../../../runtime/server.ts';
import { config } from '../../../runtime/settings.ts';
import { words } from '../../../runtime/words.ts';
import { ExternalApi } from '../../../shell/external-api.ts';
import { ResolutionSettings } from './api.ts';
import { showAreas } from './areas.ts';
import { debugLineSet, lineKeys, showDebugBoard } from './lines.ts';
import { pick } from './panel.ts';
import { testPopup } from './popup-tests.ts';
import { selectResources } from './resources.ts';

const log = logger('DeveloperPanel', Category.APPLICATION);

/** Where the support reads the logs that clients have sent. */
const LogViewer = config({ LINKS_LOG_VIEWER: text });

async function sendLogs(host: Host): Promise<void> {
  const id = await requestClientLogs(host, 'DEVELOPER_PANEL');
  if (!id) return;
  const answer = await host.show(GenericPopup, {
    title: words(host, 'logSentTitle'),
    lines: [words(host, 'logSentText'), id.slice(0, 120)],
    buttons: [words(host, 'popups_btnName_Okay'), 'Copy URL to Clipboard'],
  });
  if (answer === 'SECOND_BUTTON') await copyText(host, `${host.get(LogViewer).LINKS_LOG_VIEWER}/${id}`);
}

/** Machines are answered by one of the server's packs of stubs, or by the server again. */
async function showStubPackSelectionPopup(host: Host): Promise<void> {
  const settings = host.get(StubSettings);
  settings.IsGameApiStubEnabled = !settings.IsGameApiStubEnabled;
  if (!settings.IsGameApiStubEnabled) return;
  const numbered = Array.from({ length: 15 }, (_, i) => ({ id: String(i), name: String(i) }));
  const packs = [...numbered, { id: ownStubs, name: 'Of the machine' }];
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
    buttons: [words(host, 'popups_btnName_Ok')],
  });
  if (answer === 'FIRST_BUTTON') host.get(ResolutionSettings).customResolution = Number(resolution.id);
}

/** The next start is that of a new device. The session ends with the logout, so nothing after it may need the host. */
export async function logoutAndClearStorage(host: Host): Promise<void> {
  const [external, { content }, device] = [host.get(ExternalApi), host.get(Game), host.get(IDevice)];
  const { protectedStorage, accountStorage } = host.get(ILauncher);
  try {
    forgetLogin(host);
    await external.logOut();
  } catch (error) {
    log.warn('Could not log out', error);
  }
  try {
    localStorage.clear();
    // The device's id lies in these as well, and would come back with the next start.
    await protectedStorage?.set('Guid', '');
    accountStorage?.set('installationToken', undefined);
  } catch (cause) {
    throw new Error('Settings cleanup', { cause });
  }
  try {
    await content.clear();
  } catch (cause) {
    throw new Error('Resources cleanup', { cause });
  }
  device.restart();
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

/** Which lines the board has. */
async function chooseDebugLines(host: Host): Promise<void> {
  const shown = host.get(debugLineSet);
  for (;;) {
    const chosen = await pick(
      host,
      'Debug lines',
      lineKeys.map((key) => ({ id: key, name: words(host, `developer_line_${key}`), isOn: shown.has(key) })),
    );
    const key = lineKeys.find((each) => each === chosen?.id);
    if (!key) return;
    if (shown.has(key)) shown.remove(key);
    else shown.add(key);
  }
}

const options: Readonly<Record<string, (host: Host) => Promise<unknown>>> = {
  'Logs in the console': logToConsole,
  'Slow responses': answerSlowly,
  'Debug board': showDebugBoard,
  'Resource selector': selectResources,
  'Bounds of nodes': showAreas('bounds'),
  'Touch areas': showAreas('touches'),
};
const stubs = 'Machines from stubs';
const actions: Readonly<Record<string, (host: Host) => Promise<unknown>>> = {
  [stubs]: showStubPackSelectionPopup,
  'Debug lines': chooseDebugLines,
  'Send logs': sendLogs,
  'Open a machine': openMachine,
  'Show a popup': testPopup,
  'Memory leak test': selfTest,
  'Change resolution': changeResolution,
  'Log out and clear storage': logoutAndClearStorage,
};

/** Until it is switched off, or has come to its end. */
function switchOn(session: Host, name: string): void {
  const on = session.get(running);
  const life = session.child();
  on.set(name, life);
  life.own(() => on.delete(name));
  life.start((me) => options[name]!(me).finally(() => life.end()));
}

export async function openPanel(host: Host): Promise<void> {
  const on = host.get(running);
  const hasStubs = host.get(StubSettings).IsGameApiStubEnabled;
  const items = [
    ...Object.keys(options).map((name) => ({ id: name, name, isOn: on.has(name) })),
    ...Object.keys(actions).map((name) => ({ id: name, name, ...(name === stubs && { isOn: hasStubs }) })),
  ];
  const chosen = await pick(host, 'Developer panel', items);
  if (!chosen) return;
  if (actions[chosen.id]) await actions[chosen.id]!(host);
  else if (on.has(chosen.id)) on.get(chosen.id)!.end();
  else switchOn(host.get(Session), chosen.id);
}

export default feature({
  always: [(host) => menuItem(host, { id: 'dev', icon: 'settings', caption: 'developer_panel', open: openPanel })],
});
