import { interrupt } from '../framework/screen/interrupt.ts';
import { IGameSession } from '../net/session.ts';
import { answeredNow, isServed } from '../runtime/bus.ts';
import type { Host } from '../runtime/host.ts';
import { Category, logger } from '../runtime/log.ts';
import { reaches } from '../runtime/observable.ts';
import { maybe, int } from '../runtime/record.ts';
import { config } from '../runtime/settings.ts';
import { wallet } from '../runtime/wallet.ts';
import { isValidFtueLevel } from './catalogue/catalogue.ts';
import { isOnPhone } from './catalogue/membership.ts';
import { launch } from './launch/launch.ts';
import { Arrival, type LobbyVisit } from './visit.ts';

const log = logger('ArenaRootController', Category.APPLICATION);

const AutoLaunch = config({ FTUE_CONFIG_AUTO_LAUNCH_MACHINE: maybe(int) });

/** What happens by itself once the player sees the hall. */
export async function arrive(host: Host, { userCameFromSource }: LobbyVisit): Promise<void> {
  if (userCameFromSource === 'LOGIN') await autoLaunch(host);
  if (userCameFromSource === 'GAME') await returnFromGame(host);
  await processEmailReminder(host, userCameFromSource !== 'LOGIN');
}

/** On phones the operators may lead beginners straight into a machine. */
async function autoLaunch(host: Host): Promise<void> {
  const machineId = host.get(AutoLaunch).FTUE_CONFIG_AUTO_LAUNCH_MACHINE;
  if (machineId !== undefined && isOnPhone(host) && isValidFtueLevel(host, host.get(wallet).status.level))
    await interrupt(host, { rank: 'news' }, (me) => launch(me, { machineId, launchSource: 'AUTO_LAUNCH' }));
}

/** Each waits for its own turn on the screen, so that none keeps it while the server is asked. */
async function returnFromGame(host: Host): Promise<void> {
  for (const task of [Arrival.showRegistrationReminder, Arrival.processFirstCoupon, Arrival.triggerReturnToLobbyOffer])
    if (isServed(host, task)) await host.attempt(host.ask(task));
}

async function processEmailReminder(host: Host, isBackFromGame: boolean): Promise<void> {
  if (!host.scope.find(IGameSession)?.loginMode.supportsEmailReminders)
    return log.info('Email reminders are not supported by current login mode.');
  await reaches(host, answeredNow(host, Arrival.showEmailReminder), Boolean); // after the login, its feature starts later than the lobby
  await host.ask(Arrival.showEmailReminder, { isBackFromGame });
}
