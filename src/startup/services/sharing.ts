import { env, isPhone } from '../../native/environment.ts';
import { ask, plugin } from '../../native/plugins.ts';

const encoded = encodeURIComponent;
const open = (address: string) => plugin('app')?.open(address);

/** A phone has an app for each kind of address. */
const byApps = {
  sendSms: (text: string) => open(`sms:?body=${encoded(text)}`),
  sendEmail: (title: string, body: string) => open(`mailto:?subject=${encoded(title)}&body=${encoded(body)}`),
  sendWhatsApp: (text: string) => open(`whatsapp://send?text=${encoded(text)}`),
};
const sender = () => (isPhone ? byApps : plugin('sharing'));

/** What a desktop can send. It must be asked. */
const told = { sms: false, email: false, whatsApp: false, knowsWhatsApp: false };
export const prepareSharing = (): Promise<void> =>
  ask('sharing', async (plug) => {
    for (const way of ['sms', 'email', 'whatsApp'] as const) told[way] = await plug.canSend(way);
    told.knowsWhatsApp = await plug.isWhatsAppSupported();
  });

const can = (what: keyof typeof told): boolean =>
  isPhone ? plugin('app') !== undefined && !(what === 'whatsApp' && env.market === 'galaxy') : told[what];

/** Lets the player send texts with their own apps. */
export const sharing = {
  sendSms: (text: string): void => sender()?.sendSms(text),
  sendEmail: (title: string, body: string): void => sender()?.sendEmail(title, body),
  sendWhatsApp: (text: string): void => sender()?.sendWhatsApp(text),
  canSendSms: (): boolean => can('sms'),
  canSendEmail: (): boolean => can('email'),
  canSendWhatsApp: (): boolean => can('whatsApp'),
  isWhatsAppSupported: (): boolean => can('knowsWhatsApp'),
};
