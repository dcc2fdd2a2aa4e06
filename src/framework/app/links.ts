/** Buttons that lead to our pages on the web. The addresses are read at the tap. */

import { withQuery } from '../../runtime/base/uri.ts';
import { IBrowser } from '../../runtime/browser.ts';
import type { Host } from '../../runtime/host.ts';
import type { Undo } from '../../runtime/life.ts';
import { text } from '../../runtime/record.ts';
import { config } from '../../runtime/settings.ts';
import type { Source } from '../../runtime/signal.ts';

export const Links = config({
  'stage_data:customer_support_form': text,
  LINKS_TERMS_OF_SERVICE: text,
  LINKS_PRIVACY_POLICY: text,
  LINKS_INVITE: text,
});

/** A second tap within this time is the same one, and opens no second page. */
const clickMs = 1000;

export function attachLink(host: Host, tapped: Source<void>, address: () => string): Undo {
  let last = -Infinity;
  return host.on(tapped, () => {
    if (performance.now() - last < clickMs) return;
    last = performance.now();
    host.get(IBrowser).browseUri(address());
  });
}

export const supportAddress = (host: Host, supportToken: string): string =>
  withQuery(host.get(Links)['stage_data:customer_support_form'], `support_token=${encodeURIComponent(supportToken)}`);

export const attachSupportLink = (host: Host, tapped: Source<void>, supportToken = ''): Undo =>
  attachLink(host, tapped, () => supportAddress(host, supportToken));

export const attachTermsOfServiceLink = (host: Host, tapped: Source<void>): Undo =>
  attachLink(host, tapped, () => host.get(Links).LINKS_TERMS_OF_SERVICE);
