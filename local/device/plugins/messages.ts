import type { Plugins } from '../../../src/native/plugins.ts';
import { memory, type World } from './world.ts';

/** `?tapped=TYPE`: a notification of that type has opened the app. In the phone's worker, an event "push" brings a message with its details. */
export function messages({ query: { tapped, notifications }, answer, note }: World) {
  /** Whom the campaigns write to. */
  const known = memory<string>('push');
  return {
    notifications: {
      isPermitted: () => answer('notifications', notifications !== 'cancel'),
      schedule: async (list) => note('notifications scheduled', await answer('notifications', list)),
      cancelAll: async () => note(await answer('notifications', 'notifications cancelled')),
      onClicked(call) {
        if (tapped) call({ id: 1, title: 'Glimmerbay', text: 'Your coins are waiting!', messageType: tapped, trigger: { at: Date.now() } });
      },
    },
    push: {
      register: () => note('push registered'),
      unregister: () => note('push unregistered'),
      requestPermission: () => note('push permitted'),
      onMessage: (call) => addEventListener('push', (event) => call({ __silent: true, ...(event as CustomEvent<object>).detail })),
      async initialize(sdkKey) {
        note('push connected', sdkKey);
        return answer('push', { supplierToken: 'campaigns-1', deviceToken: 'device-1' });
      },
      showPendingMessage: () => note('push shown'),
      async setUser(alias, attributes) {
        known.set(await answer('push', alias));
        note('push user', alias, attributes);
      },
    },
    achievements: { unlock: async (id) => note('achievement', id) },
    conversions: { report: async (value, isSale) => note('conversion', await answer('conversions', value), isSale) },
    analytics: { logEvent: async (name, params) => note('event', await answer('analytics', name), params) },
  } satisfies Partial<Plugins>;
}
