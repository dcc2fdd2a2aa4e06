import { visitSystemSettings } from '../../../framework/app/app-resume.ts';
import { hasFlag } from '../../../framework/feature.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { covered } from '../../../framework/popups/waiting.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import { closes } from '../../../framework/views/view.ts';
import { IGameSession } from '../../../net/session.ts';
import { gameFeatureDialog } from '../../../runtime/analytics/dialogs.ts';
import { clock, msBefore1970 } from '../../../runtime/clock.ts';
import { days } from '../../../runtime/durations.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { int, list, or } from '../../../runtime/record.ts';
import { segments } from '../../../runtime/server/flags.ts';
import { config, savedOnDevice } from '../../../runtime/settings.ts';
import { ON_BOARDING, Tutorials } from '../../shared/tutorial/api.ts';
import { type AllowNotificationsSource, IPushService, isPhone, NotificationSettings, setNotificationState } from './api.ts';
import { type Closes, shouldBeProcessed, type Situation } from './decision.ts';

const log = logger('AllowNotificationsTrigger', Category.FEATURE);

const answers = { allow: closes('allowBtn', 'ALLOW'), later: closes('laterBtn', 'LATER'), close: closes('closeBtn', 'CLOSE') };
export const InvitationPopup = popup('PushNotifications/sceneAllowNotifications@.object', answers);
const PermissionPopup = popup('PushNotifications/sceneNotificationPermission@.object', answers);

const Notes = savedOnDevice({ AllowNotificationsCheckCount: int, AllowNotificationsLastCheck: int });
const Rules = config({
  ALLOW_NOTIFICATIONS_REASK_IN: or(list(int), [0, days(3), days(7)]),
  ALLOW_NOTIFICATIONS_COOLDOWN_AFTER: or(int, 5),
});

const [STORAGE_KEY_START, STORAGE_KEY_CURRENT] = ['pushNotificationV2FirstClose', 'pushNotificationV2NearestClose'];

/** The closes are kept in ticks: tenths of a microsecond since the year 1. */
function readCloses(): Closes | undefined {
  const read = (key: string) => {
    const ticks = Number(localStorage.getItem(key)?.slice(0, -4));
    return ticks ? ticks - msBefore1970 : undefined;
  };
  return globalThis.localStorage ? { first: read(STORAGE_KEY_START), nearest: read(STORAGE_KEY_CURRENT) } : undefined;
}
function noteClose(): void {
  const ticks = `${Math.floor(clock.now()) + msBefore1970}0000`;
  if (!localStorage.getItem(STORAGE_KEY_START)) localStorage.setItem(STORAGE_KEY_START, ticks);
  localStorage.setItem(STORAGE_KEY_CURRENT, ticks);
}

async function situationOf(host: Host): Promise<Situation> {
  const [notes, rules] = [host.get(Notes), host.get(Rules)];
  return {
    isPushEnabledForPlayer: hasFlag(host, segments.PUSH_ENABLE),
    isNotificationsEnabled: host.get(NotificationSettings).NotificationsEnabled ?? false,
    isSecondVersion: hasFlag(host, 'commonPushNotificationV2'),
    isFirstLogin: host.get(IGameSession).isNew,
    isOnBoardingTutorialAvailable: hasFlag(host, segments.ON_BOARDING_TUTORIAL) && (await host.ask(Tutorials.has, ON_BOARDING)),
    checkCount: notes.AllowNotificationsCheckCount,
    lastCheck: notes.AllowNotificationsLastCheck,
    reaskIn: rules.ALLOW_NOTIFICATIONS_REASK_IN,
    cooldownAfter: rules.ALLOW_NOTIFICATIONS_COOLDOWN_AFTER,
    closes: readCloses(),
  };
}

async function getNewPushNotificationPopupResult(host: Host, source: AllowNotificationsSource) {
  log.info('New Push Notification flow feature is enabled');
  if (source === 'MEGA_BONUS') return 'UNKNOWN';
  const dialog = gameFeatureDialog(host, '4', source); // by this number the analysts know the invitation
  dialog.impressionSuccess();
  const result = await host.show(InvitationPopup).catch((error: unknown) => {
    if (!host.ended) dialog.impressionFail('');
    throw error;
  });
  if (!result) return 'UNKNOWN';
  dialog.userAction(({ ALLOW: 'ACTION_ONE', LATER: 'ACTION_TWO', CLOSE: 'CLOSE' } as const)[result]);
  const notes = host.get(Notes);
  notes.AllowNotificationsCheckCount++;
  notes.AllowNotificationsLastCheck = clock.now();
  return result;
}

export async function checkTrigger(host: Host, { source, isAccepted }: { source: AllowNotificationsSource; isAccepted?: boolean }) {
  if (!isPhone(host)) return;
  const situation = await situationOf(host);
  if (!shouldBeProcessed(source, situation, clock.now())) return;
  const invite = (me: Host) => getNewPushNotificationPopupResult(me, source);
  // Every other source asks from within its own screen.
  const result = isAccepted ? 'ALLOW' : await (source === 'LOGIN' ? interrupt(host, { rank: 'offer' }, invite) : invite(host));
  if (result === 'ALLOW') setNotificationState(host, true);
  else if (situation.isSecondVersion && result && result !== 'UNKNOWN') noteClose();
}

export async function askPermission(host: Host): Promise<{ hasPermissions: boolean }> {
  if ((await host.show(PermissionPopup)) === 'ALLOW')
    await covered(host, (me) => visitSystemSettings(me, () => window.openGBNotificationSettings?.()), { longest: Infinity });
  return { hasPermissions: (await host.wait(host.get(IPushService).isEnabledInOSSettings())) === 'ENABLED' };
}
