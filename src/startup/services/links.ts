import { edition } from '../../native/environment.ts';
import { plugin } from '../../native/plugins.ts';
import { decoded } from './query.ts';
import { tell } from './tell.ts';

/** Forms in which payment pages call the player back; the game understands queries only. */
const returns: Readonly<Record<string, readonly (readonly [form: string, query: string])[]>> = {
  android: [['//epayments?', '//?epayments=true&']],
  ios: [
    ['//epayments?', '//?epayments=true&'],
    ['/payment-return?', '/?payment-return=true&'],
  ],
};

/** A link has opened the app, or called it back. */
export function openLink(link: string): void {
  const [form, query] = returns[edition.platform]?.find(([form]) => link.includes(form)) ?? ['', ''];
  const known = edition.platform === 'windows' && link.startsWith('<options') ? messageOf(link) : link.replace(form, query);
  tell('deeplinksUpdate', known);
  // Its value may have come through two services, each of which has encoded it.
  app_vars.deeplinksUrl = known.replace(
    /([?&]deep_link_value=)([^&#]+)/,
    (_, name: string, value: string) => name + (encodeURIComponent(decoded(decoded(value))) || value),
  );
}
const messageOf = (options: string) => options.split(' ').find((part) => part.startsWith('messageType')) ?? options;

/** The link or notification that has started the app, and all links that come while it runs. */
export function listenToLinks(): void {
  const { dict, dataString } = app_vars.intentParams ?? {};
  const first = dataString || app_vars.deeplinksUrl;
  if (first) openLink(first);
  if (dict?.['ch'] && dict['gameid']) app_vars.pushToMachine = dict['gameid'];
  plugin('app')?.onOpened((link) => openLink(link.replace(/#$/, '')));
}
