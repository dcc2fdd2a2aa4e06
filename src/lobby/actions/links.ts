import { action, type UserAction } from '../../framework/user-actions.ts';
import { IDevice } from '../../net/device.ts';
import { IGameSession } from '../../net/session.ts';
import { IBrowser } from '../../runtime/browser.ts';
import type { Flow, Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { uriResolvers } from './api.ts';

const log = logger('OpenLinkAction', Category.FEATURE);

function openLink(host: Host, { action: key, actionData }: UserAction): void {
  const resolver = host.get(uriResolvers).value.find((one) => one.isSupported(actionData));
  const address = resolver?.resolve(actionData) ?? actionData;
  const browser = host.get(IBrowser);
  if (!address) log.warn('A message wants to open a page, but names none');
  // A phone shows pages inside the app, unless the message asks for its own browser.
  else if (key === 'OPEN_LINK_BROWSER' && host.get(IDevice).edition === 'mobile') browser.browseOutside(address);
  else browser.browseUri(address);
}

/** Surveys and support forms have "{userId}" where they want to know who comes. */
const namesThePlayer: Flow = (host) =>
  host.get(uriResolvers).add(host, {
    isSupported: (address) => address.includes('{userId}'),
    resolve: (address) => address.replaceAll('{userId}', encodeURIComponent(host.get(IGameSession).userId)),
  });

export const linkActions: readonly Flow[] = [namesThePlayer, action(['OPEN_LINK', 'OPEN_LINK_BROWSER'], openLink)];
