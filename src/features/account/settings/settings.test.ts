import { expect, test, vi } from 'vitest';
import { Game } from '../../../engine/game/game.ts';
import { SceneNode } from '../../../engine/nodes/node.ts';
import { ClientLogs } from '../../../framework/app/client-logs.ts';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { SharableMachine } from '../../../machine/external/api.ts';
import { type Device, IDevice } from '../../../net/device.ts';
import { ILauncher, noLauncher } from '../../../net/launcher.ts';
import { loginModes } from '../../../net/login-modes.ts';
import { IGameSession } from '../../../net/session.ts';
import { provide } from '../../../runtime/inject.ts';
import { IAppSettingsProvider, settingsInMemory } from '../../../runtime/settings.ts';
import { ExternalApi } from '../../../shell/external-api.ts';
import { AboutPopup } from './about.ts';
import { loginRow } from './login-row.ts';
import { settingsRows } from './rows.ts';
import { answerClientLogs } from './send-logs.ts';
import settingsScenes from './settings.scene.ts';
import { clientLogsStandIn, settingsStandIn } from './stand-in.ts';
import { obeyVibrationSetting, vibrationRow } from './vibration.ts';

test('the device keeps still while vibration is switched off', async () => {
  const { session } = await startGame([], new GameServer(clientLogsStandIn));
  const saved = new Map<string, string | undefined>();
  session.scope.add(provide(IAppSettingsProvider, () => settingsInMemory(saved)));
  const [game, vibrate] = [session.get(Game), vi.fn<(ms: number) => void>()];
  game.vibrationDevice = { vibrate };
  // This has to come after the mock is in place, because it wraps whichever device the game has at
  // that moment.
  obeyVibrationSetting(session);

  // The setting flips after each pulse: 100 passes, 200 is held back, 300 passes. The row is built
  // anew each time because its change acts on the state it was created with.
  for (const ms of [100, 200, 300]) {
    game.vibrationDevice.vibrate(ms);
    vibrationRow(session).change!(session);
  }
  // Switching back on gives a sample pulse of 40 ms through the same mock. The filter drops it,
  // leaving only the pulses of the loop.
  expect(vibrate.mock.calls.flat().filter((ms) => ms >= 100)).toEqual([100, 300]);
});

test('sent logs get a reference, and logs that the server has not taken get none', async () => {
  // The second upload is meant to fail, and its error should not clutter the test's output.
  const errors = vi.spyOn(console, 'error').mockReturnValue();
  const server = new GameServer(clientLogsStandIn);
  const { session } = await startGame([], server);
  answerClientLogs(session);
  const send = () => session.ask(ClientLogs.send, { triggerAction: 'test' });

  // Listening starts before the logs are sent; begun afterwards, it could miss the message and
  // wait forever.
  const machineToo = session.next(SharableMachine.sendLogs);
  expect(await send()).toMatch(/^LOG-/);
  await machineToo;
  // An answer without a reference breaks the rule that the field is required, so the upload counts
  // as failed. The asker still gets a text rather than an error.
  server.answer('logs', () => ({}));
  expect(await send()).toBe('');
  errors.mockRestore();
});

test('who logs out in the settings of a phone comes back to its logins, if need be with another tap', async () => {
  const { session, tap } = await startGame([], new GameServer());
  const loginMode = loginModes.GOOGLE_PLAY_GAMES;
  const device = { edition: 'mobile', loginMode } as Device;
  session.scope.add(
    provide(IAppSettingsProvider, () => ({ get: () => undefined, set() {} })),
    provide(IDevice, () => device),
    provide(ExternalApi, () => new ExternalApi(device)),
    provide(IGameSession, () => ({ loginMode }) as IGameSession),
    provide(ILauncher, () => noLauncher),
  );
  const heard: string[] = [];
  // The request to log out leaves the game as an event on the document. This stub only records the
  // types of such events.
  vi.stubGlobal('document', { dispatchEvent: ({ type }: Event) => heard.push(type) });
  const game = session.get(Game);
  const into = new SceneNode(game);
  game.screen.add(into);
  // The row is built into a node that is already on the screen, so that the tap below can find its
  // button.
  await loginRow(session, into);
  await tap('signOutBtn');
  await expect.poll(() => heard).toEqual(['requestLogout']);
  // The first request led to nothing here, as nobody listens to the event. The button must still
  // work and send the request again.
  await tap('signOutBtn');
  await expect.poll(() => heard).toEqual(['requestLogout', 'requestLogout']);
  vi.unstubAllGlobals();
});

// The clipboard may refuse. In both cases the text must have been offered to it, but the popup may
// claim a copy only when that succeeded.
test.each([
  [true, 'txtGenericPopup_Your_user_id_has_been_copied'],
  [false, 'about_user'],
])('a tap on their number copies it for the player; allowed: %s', async (isAllowed, line) => {
  const { session, tap, see } = await startGame([], new GameServer(clientLogsStandIn), settingsScenes);
  session.scope.add(
    provide(IDevice, () => ({ version: '1' }) as Device),
    provide(IGameSession, () => ({ userId: '7' }) as IGameSession),
  );
  // A refusal is a rejected promise with a NotAllowedError, the way browsers report a denied
  // clipboard.
  const setText = vi.fn<(text: string) => Promise<void>>(async () =>
    isAllowed ? undefined : Promise.reject(new DOMException('denied', 'NotAllowedError')),
  );
  Object.assign(session.get(Game).device, { setText });
  // The popup is started without waiting for it, since the test has to go on and tap inside it.
  session.start((me) => me.show(AboutPopup));
  await tap('userIdBtn');
  expect((await see('bodyTxt')).text).toBe(line);
  expect(setText).toHaveBeenCalledWith('7');
});

test('a consent service that hangs keeps nobody from the other settings', async () => {
  const { session } = await startGame([], new GameServer(settingsStandIn));
  session.scope.add(
    provide(IAppSettingsProvider, () => settingsInMemory(new Map())),
    provide(IDevice, () => ({ edition: 'mobile' }) as Device),
  );
  Object.assign(session.get(Game).sounds, { volumeOf: () => 1 });
  // The promise from isReady never settles. If the rows waited for it without limit, the call
  // below would never return; instead the consent row is left out and the others come.
  vi.stubGlobal('window', { usercentricsPlugin: { isReady: () => new Promise(() => {}) } });
  const rows = new Set((await settingsRows(session)).map(({ id }) => id));
  vi.unstubAllGlobals();
  expect([rows.has('support'), rows.has('adConsent')]).toEqual([true, false]);
});
