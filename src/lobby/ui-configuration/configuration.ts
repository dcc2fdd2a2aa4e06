/** How the server lays out the bars. */

import { ClientType } from '../../net/client-types.ts';
import { type Device, IDevice } from '../../net/device.ts';
import { perSession } from '../../runtime/host.ts';
import { live } from '../../runtime/live.ts';
import { Observable } from '../../runtime/observable.ts';
import { int, lenient, list, maybe, type Of, oneOf, text } from '../../runtime/record.ts';
import { get, server } from '../../runtime/server.ts';

/** Each group lists icons by their numbers. On the left, a group has room for one: its others move to the right. */
const Side = { groups: list({ icons: list(int) }) };
type Side = Of<typeof Side>;

const BuyButtonSettings = { regularBgUrl: text, smallBgUrl: text, paymentPageTab: oneOf('COINS', 'GEMS', 'OFFERS', 'GLIM_BUCKS') };
export type BuyButtonSettings = Of<typeof BuyButtonSettings>;

const UIConfiguration = {
  bottomPanelSettings: { leftSide: maybe(Side), rightSide: maybe(Side) },
  topPanelSettings: { buyButton: lenient(BuyButtonSettings) },
};
export type UIConfiguration = Of<typeof UIConfiguration>;

export const UIConfigurationServer = server('stage_data:ui_configuration_server_path', {
  getConfiguration: get('', { path: text }, UIConfiguration),
});

const dotComClients = new Set<number>([ClientType.STANDALONE_WEB_FB, ClientType.PWA_IOS_FB, ClientType.PWA_ANDROID_FB]);

/** Phones, our own site with a social login, and all others each have a layout of their own. */
export const getConfigPath = ({ edition, clientType }: Pick<Device, 'edition' | 'clientType'>): string =>
  edition === 'mobile' ? 'mobile' : dotComClients.has(clientType) ? 'dot_com' : 'facebook_default';

export const uiConfiguration = live<UIConfiguration>({
  ask: (host) => UIConfigurationServer.getConfiguration.ask(host, { path: getConfigPath(host.get(IDevice)) }),
});

export const topPanelDimensions = perSession(() => new Observable({ height: 0 }));
