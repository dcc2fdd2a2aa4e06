/** The portal in the web view of a phone's host, which gives its settings and hears how it ends. */

import { readStartData, startHostPage, tellHost } from '../shared/host-page.ts';
import { supportPortalSdk } from './api.ts';

interface SupportPortalStartData {
  readonly portalUrl: string;
  readonly apiGatewayUrl: string;
  readonly sessionToken: string;
  readonly supportSessionId?: string;
  readonly target?: string;
}

function openPortal(startData: string): void {
  let minimized = false;
  const tell = (message: string) => minimized || tellHost(message);
  const fail = (error: unknown) => tell(`SupportPortalEvent.error ${String(error)}`);
  try {
    const { portalUrl, apiGatewayUrl, sessionToken, supportSessionId, target } = readStartData<SupportPortalStartData>(startData);
    const service = new supportPortalSdk.SupportPortalService({
      portalUrl,
      apiGatewayUrl,
      sessionToken: () => sessionToken,
      onSupportPortalFrameClosed: () => tell('SupportPortalEvent.close'),
      onWidgetMinimized(payload) {
        tell(`SupportPortalEvent.minimize:${JSON.stringify(payload)}`);
        minimized = true;
      },
      // The game stays in sight until the page has come.
      onOverlayShow: ({ style }) => void (style.background = 'transparent'),
      onPortalWindowShow: ({ style }) =>
        void Object.assign(style, { inset: '0', margin: '0', transform: 'none', ...full('width', 'height', 'maxWidth', 'maxHeight') }),
    });
    const conversation = supportSessionId ? { supportSessionId, target } : {};
    service
      .initialize()
      .then(() => service.open(conversation))
      .catch(fail);
  } catch (error) {
    fail(error);
  }
}
const full = (...sides: readonly string[]) => Object.fromEntries(sides.map((side) => [side, '100%']));

startHostPage(openPortal);
