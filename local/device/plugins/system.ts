import type { Intent } from '../../../src/native/api.ts';
import type { Plugins } from '../../../src/native/plugins.ts';
import type { World } from './world.ts';

const common = { frameworkVersion: '1.0', model: 'Bay One', manufacturer: 'Harbour', isVirtual: false, serial: 'HB20260101', memory: 4096 };
const android = { ...common, platform: 'Android', version: '14', uuid: '5f2b8c1d9e7a4036' };
const devices = {
  android,
  web: android,
  ios: {
    ...common,
    platform: 'iOS',
    version: '17.2',
    uuid: '7C1D5F2B-9E7A-4036-8B1E-52A0C4D9F361',
    memory: 4096 * 2 ** 20,
    associatedDomains: ['applinks:links.glimmerbay.example'],
  },
  windows: {
    ...common,
    platform: 'windows',
    version: '10.0',
    friendlyName: 'Harbour office',
    hardwareId: 'HW-7',
    uniqueId: 'desk-20260101',
  },
};

/** Each browser is a desk of its own, since a desktop's guest is known by this id. */
function deskId(): string {
  const id = localStorage.getItem('plugin:desk') ?? localStorage.getItem('guid') ?? crypto.randomUUID();
  localStorage.setItem('plugin:desk', id);
  return id;
}

/** What the device itself offers. */
export function system({ platform, query, answer, open, note }: World) {
  const { language = '' } = query; // a code such as `de`, or how the plug-in answers
  let copied = '';
  return {
    device: platform === 'windows' ? { ...devices.windows, uuid: deskId() } : devices[platform],
    screen: { get: () => answer('screen', { densityBucket: 'xxhdpi' }) },
    connection: { type: 'wifi' },
    language: { preferred: () => answer('language', /^\w\w(-|$)/.test(language) ? language : 'en-GB') },
    secureStorage: {
      get: (key) => answer('secureStorage', localStorage.getItem(`secure:${key}`) ?? undefined),
      set: (key, value) => answer('secureStorage', key).then(() => localStorage.setItem(`secure:${key}`, value)),
      remove: (key) => answer('secureStorage', key).then(() => localStorage.removeItem(`secure:${key}`)),
    },
    app: {
      open,
      onOpened: (call) =>
        document.addEventListener('intentParamsReceived', (event) => {
          const { dataString } = (event as CustomEvent<Intent>).detail;
          if (dataString) call(dataString);
        }),
    },
    browser: { open },
    clipboard: { read: () => answer('clipboard', copied), write: async (text) => void (copied = await answer('clipboard', text)) },
    settings: { open: async (page) => note('settings open', await answer('settings', page)) },
    permissions: { check: () => answer('permissions', query['permissions'] !== 'cancel') },
    ageSignals: { checkAgeSignals: () => answer('ageSignals', { userStatus: 'VERIFIED' }) },

    review: { isSupported: true, rate: async () => note(await answer('review', 'rated')), openStore: async () => note('store opens') },
    appleStore: { initialize: () => note('billing ready') },
    galaxyBilling: { setOperationMode: (mode) => note('billing ready', mode) },
    galaxyCloud: { isCloudEnvironment: () => answer('galaxyCloud', false) },

    shell: {
      applicationId: 'glimmerbay-desktop',
      synchronizeStorage: () => answer('shell', undefined),
      keepScreenOn: (isOn) => note('screen stays on', isOn),
    },
    sharing: {
      canSend: (way) => answer('sharing', way === 'email'),
      isWhatsAppSupported: async () => false,
      sendEmail: (title, body) => open(`mailto:?subject=${encodeURIComponent(title)}&body=${encodeURIComponent(body)}`),
      sendSms: (text) => note('sms', text),
      sendWhatsApp: (text) => note('whatsapp', text),
    },
  } satisfies Partial<Plugins>;
}
