import { hearLink } from '../../host/late/language.ts';
import { edition } from '../../host/environment.ts';
import { plugin } from '../../host/plugins.ts';

/** Forms in which payment pages call the player back; the game understands queries only. */
const returns: Readonly<Record<string, readonly (readonly [form: string, query: string])[]>> = {
  android: [['//epayments?', '//?epayments=true&']],
  ios: [
    ['//epayments?', '//?epayments=true&'],
    ['/payment-return?', '/?payment-return=true&'],
  ],
};

/** The query of a link. Anybody can write one, so a part that can't be read counts as missing. */
export function pairsOf(link: string): Readonly<Record<string, string>> {
  const query = link.includes('?') ? link.split('?')[1]! : link;
  const pairs = query.split('&').map((pair) => pair.split('=').map(decoded));
  return Object.fromEntries(pairs.flatMap(([key, value = '']) => (key ? [[key, value]] : [])));
}
function decoded(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return '';
  }
}

/** A link has opened the app, or called it back. */
export function openLink(link: string): void {
  const [form, query] = returns[edition.platform]?.find(([form]) => link.includes(form)) ?? ['', ''];
  const known = edition.platform === 'windows' && link.startsWith('<options') ? messageOf(link) : link.replace(form, query);
  hearLink(known);
  document.dispatchEvent(new CustomEvent('deeplinksUpdate', { detail: known }));
  // Its value may have come through two services, each of which has encoded it.
  app_vars.deeplinksUrl = known.replace(/(?<=[?&]deep_link_value=)[^&#]+/, (value) => encodeURIComponent(decoded(decoded(value))) || value);
}
const messageOf = (options: string) => options.split(' ').find((part) => part.startsWith('messageType')) ?? options;

export function listenToLinks(): void {
  plugin('app')?.onOpened((link) => openLink(link.replace(/#$/, '')));
  const { dict, dataString } = app_vars.intentParams ?? {};
  if (dataString) openLink(dataString);
  if (dict?.['ch'] && dict['gameid']) app_vars.pushToMachine = dict['gameid'];
}
