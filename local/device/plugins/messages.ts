import type { Plugins } from '../../../src/native/plugins.ts';
import type { World } from './world.ts';

/** `?tapped=TYPE`: a notification of that type has opened the app. `?pushed=TEXT`: a silent push with that text arrives. */
export function messages({ query: { tapped, pushed, notifications }, answer, note }: World) {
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
      onMessage(call) {
        const message = { __silent: true, text: pushed };
        if (pushed) call(message);
      },
      async initialize(sdkKey) {
        note('push connected', sdkKey);
        return answer('push', { supplierToken: 'campaigns-1', deviceToken: 'device-1' });
      },
      showPendingMessage: () => note('push shown'),
      setUser: async (alias, attributes) => note('push user', await answer('push', alias), attributes),
    },
    achievements: { unlock: async (id) => note('achievement', id) },
    conversions: { report: async (value, isSale) => note('conversion', await answer('conversions', value), isSale) },
    analytics: { logEvent: async (name, params) => note('event', await answer('analytics', name), params) },
  } satisfies Partial<Plugins>;
}
