/** What phones can tell the player while the game is closed. Other editions get services that do nothing. */

import { IDevice } from '../../../net/device.ts';
import { IGameSession } from '../../../net/session.ts';
import { loyaltyTier } from '../../../net/tier.ts';
import { clock } from '../../../runtime/clock.ts';
import { minutes } from '../../../runtime/durations.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { flag, maybe, text } from '../../../runtime/record.ts';
import { config, savedOnDevice } from '../../../runtime/settings.ts';
import { Signal } from '../../../runtime/signal.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { words } from '../../../runtime/words.ts';
import { Profile } from '../../social/profile/api.ts';
import { keepPresent } from './presents.ts';

type NotificationsOsState = 'ENABLED' | 'DISABLED' | 'UNKNOWN';

/** Nothing until the player has decided. */
export const NotificationSettings = savedOnDevice({ NotificationsEnabled: maybe(flag) });
const NotificationConfig = config({ LOCAL_NOTIFICATIONS_IS_SUPPORTED: flag, PUSH_NOTIFICATIONS_APPBOY_SDK_KEY: text });

export const isPhone = (host: Host): boolean => host.get(IDevice).edition === 'mobile';
const tellHost = (name: string, detail?: unknown) => void document.dispatchEvent(new CustomEvent(name, { detail }));

export interface IPushService {
  readonly isSupported: boolean;
  readonly pushNotificationsStateChanged: Signal<boolean>;
  /** A push has brought the token of a present. */
  readonly couponReceived: Signal<string>;
  /** The last such token of this session. */
  readonly couponToken: string | undefined;
  readonly isRegisteredForPushes: boolean;
  /** How the campaigns and the system know this device; empty before `initialize`. */
  readonly supplierToken: string;
  readonly deviceToken: string;
  initialize(): Promise<void>;
  /** What a campaign has sent before the player could read it. */
  showPendingMessage(): void;
  /** Tells the campaigns who plays, and how they stand. */
  setupUserData(): Promise<void>;
  /** Lets the system ask the player. */
  proposeManualRegistration(): void;
  unregister(): void;
  isEnabledInOSSettings(): Promise<NotificationsOsState>;
}

const pushServiceStub = (): IPushService => ({
  isSupported: false,
  pushNotificationsStateChanged: new Signal(),
  couponReceived: new Signal(),
  couponToken: undefined,
  isRegisteredForPushes: false,
  supplierToken: '',
  deviceToken: '',
  async initialize() {},
  showPendingMessage() {},
  async setupUserData() {},
  proposeManualRegistration() {},
  unregister() {},
  isEnabledInOSSettings: async () => 'UNKNOWN',
});

function devicePushService(session: Host): IPushService {
  let couponToken: string | undefined;
  let tokens = { supplierToken: '', deviceToken: '' };
  const service: IPushService = {
    ...pushServiceStub(),
    isSupported: true,
    get couponToken() {
      return couponToken;
    },
    get isRegisteredForPushes() {
      return session.get(NotificationSettings).NotificationsEnabled ?? false;
    },
    get supplierToken() {
      return tokens.supplierToken;
    },
    get deviceToken() {
      return tokens.deviceToken;
    },
    async initialize() {
      const sdkKey = session.get(NotificationConfig).PUSH_NOTIFICATIONS_APPBOY_SDK_KEY;
      tokens = (await globalThis.plugins?.push?.initialize?.(sdkKey)) ?? tokens;
    },
    showPendingMessage: () => globalThis.plugins?.push?.showPendingMessage?.(),
    async setupUserData() {
      const { name } = await session.ask(Profile.info);
      const { balance, level, progress } = session.get(wallet).status;
      const { userId, loginMode } = session.get(IGameSession);
      const tier = session.get(loyaltyTier).value;
      const player = {
        Alias: userId,
        Balance: balance,
        Level: level,
        Experience: progress,
        StatusPoints: tier.statusPoints,
        SocialNetwork: loginMode.socialPlatform,
        SocialStatus: tier.id,
        UserName: name,
        Tier: tier.name,
      };
      tellHost('UpdPushUserInfo', new Map(Object.entries(player)));
    },
    proposeManualRegistration: () => window.registerPushNotifications?.(),
    unregister: () => window.unregisterPushNotifications?.(),
    isEnabledInOSSettings: async () => ((await window.isAppNotificationsEnabled?.()) ? 'ENABLED' : 'DISABLED'),
  };
  const hear = (push: Event) => {
    const token = (push as CustomEvent<{ couponToken?: unknown } | undefined>).detail?.couponToken;
    if (typeof token !== 'string') return;
    keepPresent(session, token);
    service.couponReceived.emit((couponToken = token));
  };
  document.addEventListener('notificationReceivedSilently', hear);
  session.own(() => document.removeEventListener('notificationReceivedSilently', hear));
  return service;
}

/** Pages have them, too, where the site around them says so. A phone can tell whether it may notify even without the campaigns. */
export const IPushService = perSession((session) => {
  const { edition, market } = session.get(IDevice);
  const canPush = edition === 'mobile' ? market !== 'amazon' : edition === 'web' && Boolean(globalThis.plugins?.push);
  return canPush ? devicePushService(session) : pushServiceStub();
});

export interface INotificationsScheduler {
  scheduleBonusNotification(bonusType: string, readyAt: number): void;
  scheduleBoosterNotification(booster: { readonly kind: string; readonly endsAt: number }): void;
}

/** Milliseconds before a booster's end at which the player can still use it. */
const boosterLead = minutes(30);

/** The system can only cancel all of them, so all are scheduled anew whenever one changes. */
function deviceScheduler(session: Host): INotificationsScheduler {
  const wanted = new Map<string, { readonly at: number; readonly key: string; readonly messageType: string }>();
  const schedule = () => {
    tellHost('cancelNotifications');
    if (!session.get(NotificationSettings).NotificationsEnabled) return;
    const coming = [...wanted.values()].filter(({ at }) => at > clock.now());
    const notifications = coming.map(({ at, key, messageType }) => ({
      message: { title: words(session, `${key}_title`), message: words(session, `${key}_text`), messageType },
      time: { date: new Date(Date.now() + at - clock.now()) }, // by the device's own clock
    }));
    tellHost('scheduleNotifications', notifications);
  };
  session.on(session.get(IPushService).pushNotificationsStateChanged, schedule);
  return {
    scheduleBonusNotification(messageType, at) {
      wanted.set('bonus', { at, key: 'push_bonus', messageType });
      schedule();
    },
    scheduleBoosterNotification({ kind, endsAt }) {
      wanted.set(kind, { at: endsAt - boosterLead, key: 'push_booster', messageType: kind });
      schedule();
    },
  };
}

export const INotificationsScheduler = perSession((session): INotificationsScheduler =>
  isPhone(session) && session.get(NotificationConfig).LOCAL_NOTIFICATIONS_IS_SUPPORTED
    ? deviceScheduler(session)
    : { scheduleBonusNotification() {}, scheduleBoosterNotification() {} },
);

/** The inbox of the push service. No host has one, so this is what every edition gets. */
export const IInboxService = perSession(() => ({
  supported: false,
  enabled: false,
  unreadMessages: 0,
  enabledChanged: new Signal(),
  unreadMessagesChanged: new Signal(),
  closed: new Signal(),
  open(): void {},
  refresh(): void {},
  openMessage(_message: unknown): void {},
}));

export function setNotificationState(host: Host, isOn: boolean): void {
  const push = host.get(IPushService);
  host.get(NotificationSettings).NotificationsEnabled = isOn;
  if (isOn) push.proposeManualRegistration();
  else push.unregister();
  push.pushNotificationsStateChanged.emit(isOn);
}
