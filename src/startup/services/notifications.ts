import { host } from '../../native/api.ts';
import { edition } from '../../native/environment.ts';
import { type LocalNotification, type Pairs, plugin, tryToAsk } from '../../native/plugins.ts';
import { Category, logger } from '../../runtime/log.ts';
import { settings } from './settings-files.ts';
import { tell } from './tell.ts';

const log = logger('Notifications', Category.THIRD_PARTY);

/** What the game wants the player to be told later. */
interface Wanted {
  readonly message: { readonly title: string; readonly message: string; readonly messageType: string };
  readonly time: { getDate?(): unknown; readonly date?: unknown };
}

let count = 0;
/** Within a second they differ in the last three digits. */
const nextId = () => Math.floor(Date.now() / 1000) * 1000 + (count = (count + 1) % 1000);

export function schedule(wanted: readonly Wanted[]): void {
  const plug = plugin('notifications');
  if (!plug || wanted.length === 0) return;
  const notifications = wanted.map(({ message: { title, message, messageType }, time }) => ({
    id: nextId(),
    title,
    text: message,
    messageType,
    customLayout: true,
    foreground: true,
    badge: 1,
    trigger: { at: time.getDate ? time.getDate() : time.date },
    sound: null,
    actions: edition.platform === 'windows' ? [{ id: 'like', type: 'button', title: 'Open app', launch: true }] : [],
  }));
  // On iOS the game asks for the permission when it suits.
  plug
    .schedule(notifications, { skipPermission: edition.platform === 'ios' })
    .catch((error: unknown) => log.error('Error while schedule localNotification', error));
}

export const cancelNotifications = (): Promise<void> => tryToAsk('notifications', (plug) => plug.cancelAll());
export const isAppNotificationsEnabled = async (): Promise<boolean> =>
  (await tryToAsk('notifications', (plug) => plug.isPermitted())) ?? false;

/** A tap on a notification opens the app as a link does. */
export function listenToNotifications(): void {
  if (edition.platform === 'ios') return;
  const open = ({ title, text, trigger, messageType }: LocalNotification) =>
    host.__onIntent({ dict: { Title: title, Message: text, Time: String(trigger.at ?? ''), messagetype: messageType } });
  plugin('notifications')?.onClicked(open);
}

/** What campaigns may know of the player, by the names that they use. */
const attributes = {
  Alias: 'Alias',
  Balance: 'Balance',
  Level: 'Level',
  XP: 'Experience',
  StatusPoints: 'StatusPoints',
  SocialNetwork: 'SocialNetwork',
  SocialStatus: 'SocialStatus',
  SocialNetworkField: 'SocialNetworkField',
  UserName: 'UserName',
  Tier: 'Tier',
};

/** Nobody may hear of it before the player has logged in, so the game finds it here. It forgets those that have been answered. */
function keepPresent(token: string): void {
  const key = 'PushCouponTokens';
  const tokens = new Set([...settings.get(key).split(' ').filter(Boolean), token]);
  settings.set(key, JSON.stringify([...tokens].join(' '))); // as the game writes it
}

const push = () => (edition.can('push') ? plugin('push') : undefined);

export function listenToPushes(isEnabled: boolean): void {
  if (isEnabled && edition.platform === 'ios') push()?.register();
  if (edition.platform !== 'android') return;
  push()?.onMessage((detail) => {
    if (!detail.__silent) return;
    if (typeof detail.couponToken === 'string') keepPresent(detail.couponToken);
    tell('notificationReceivedSilently', detail);
  });
}

/** The system asks the player whether they want them. */
export function registerPushes(): void {
  if (edition.platform === 'ios') push()?.register();
  if (edition.platform === 'android') push()?.requestPermission();
}
export function unregisterPushes(): void {
  if (edition.platform === 'ios') push()?.unregister();
}

export async function describePlayer(player: Pairs): Promise<void> {
  const known = Object.fromEntries(Object.entries(attributes).map(([name, from]) => [name, player[from]]));
  if (push()) await tryToAsk('push', (plug) => plug.setUser(String(player['Alias']), known));
}
